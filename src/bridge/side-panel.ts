/** A panel that opens over a merchant's page, like the cart's. */
export interface SidePanel {
  readonly opened: boolean
  open(closeOthers?: boolean): void
  close(): void
  toggle(closeOthers?: boolean): void
  /**
   * Merchants' code calls these two functions after it has opened or closed the panel without `open` and
   * `close`. They update the page's buttons.
   */
  notifyOpen?(): void
  notifyClose?(): void
}

declare module './pellmora-widget' {
  interface SdkGlobal {
    /** The panel with the cart. Merchants' own code knows panels as "containers". */
    cartContainer?: SidePanel
    /** The panel of the shopper's account, with the sign-in. */
    customerProfileContainer?: SidePanel
  }
}
