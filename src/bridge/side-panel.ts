/** A panel that opens over a merchant's page. Which the page has, its global tells. */
export interface SidePanel {
  readonly opened: boolean
  open(closeOthers?: boolean): void
  close(): void
  toggle(closeOthers?: boolean): void
  /** For code that moves the panel by itself: they set the page's buttons right. */
  notifyOpen?(): void
  notifyClose?(): void
}

declare module './pellmora-widget' {
  interface PellmoraWidget {
    cartContainer?: SidePanel
    /** Here shoppers sign in. */
    customerProfileContainer?: SidePanel
  }
}
