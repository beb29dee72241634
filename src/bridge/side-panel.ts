/** A panel that opens over a merchant's page, like the cart's. */
export interface SidePanel {
  readonly opened: boolean
  open(closeOthers?: boolean): void
  close(): void
  toggle(closeOthers?: boolean): void
  /**
   * The merchant's code calls these after it has moved the panel itself. Then the page's buttons are updated.
   */
  notifyOpen?(): void
  notifyClose?(): void
}

declare module './pellmora-widget' {
  interface PellmoraWidget {
    /** The cart's panel. Merchants' own code knows panels as containers. */
    cartContainer?: SidePanel
    /** The panel of the shopper's account, with the sign-in. */
    customerProfileContainer?: SidePanel
  }
}
