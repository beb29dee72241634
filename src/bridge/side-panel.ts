/** A panel that opens over a merchant's page, like the cart's. */
export interface SidePanel {
  readonly opened: boolean
  readonly element?: Element
  /** The panel that has closed for this one. */
  readonly replaced?: SidePanel
  /** A step back opens `replaced` again, a panel that has closed for this one. */
  open(closeOthers?: boolean, replaced?: SidePanel): void
  close(): void
  toggle(closeOthers?: boolean): void
  /** Tells our buttons on the page that this panel has opened. */
  notifyOpen?(): void
  /** Tells our buttons on the page that this panel has closed. */
  notifyClose?(): void
}

declare module './pellmora-widget' {
  interface SdkGlobal {
    /** The panel with the cart. Merchants' code says "container" for a panel. */
    cartContainer?: SidePanel
    /** The panel of the shopper's account, with the sign-in. */
    customerProfileContainer?: SidePanel
  }
}
