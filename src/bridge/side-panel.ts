/** A panel that opens over a merchant's page, like the cart's. */
export interface SidePanel {
  readonly opened: boolean
  open(closeOthers?: boolean): void
  close(): void
  toggle(closeOthers?: boolean): void
  /** The page's own code calls these after moving the panel by itself: they update the page's buttons. */
  notifyOpen?(): void
  notifyClose?(): void
}

declare module './pellmora-widget' {
  interface PellmoraWidget {
    cartContainer?: SidePanel
    /** The panel of the shopper's account, with the sign-in. */
    customerProfileContainer?: SidePanel
  }
}
