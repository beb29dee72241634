/**
 * Draws a store's logo from the address it is given.
 */
export function MerchantLogo({ logo }: { logo: string }) {
  return <img class="merchant-logo" src={logo} alt="Merchant logo" />
}
