import type { ComponentChildren } from 'preact'
import { orvix } from '../client/orvix'
import { lazyView } from '../pieces/lazy-view'
import { ScreenFooter } from '../pieces/screen-footer'
import { withStyleSheet } from '../tools/late-scripts'
import type { StateTable } from '../view/state-params'
import { type ClubBrowsingScreens, createClubBrowsingScreens } from './club-browsing-screens'
import type { ShellState } from './shell-state'

const LegalDocument = lazyView(
  async () =>
    (await withStyleSheet(import('./phone/about/legal-document'), 'styles/store_mobile_further'))
      .LegalDocument,
)

/** Screens that shoppers reach only by a link on a merchant's site: the cart has no button for them. */
export interface LinkOnlyScreens extends ClubBrowsingScreens {
  /** Shows the cart. */
  core: object
  /** Opens the sign-in on the merchant's page. This page goes on showing the cart. */
  login: object
  /** Opens the same sign-in as `login`: new shoppers sign up there. */
  register: object
  termsAndConditions: object
  privacyPolicy: object
}

export function createLinkOnlyScreens(
  flow: () => ShellState,
  goToClub: Parameters<typeof createClubBrowsingScreens>[0]['goToClub'],
  goBack: () => void,
): StateTable<LinkOnlyScreens> {
  const storeId = () => flow().cartService.content.merchant_id ?? ''
  const withWayBack = (screen: ComponentChildren) => (
    <>
      {screen}
      <ScreenFooter mainIcon="" mainText="Back" mainAction={goBack} />
    </>
  )
  const { wineClub, club } = createClubBrowsingScreens({ storeId, page: flow, goToClub })
  return {
    core: { url: '/' },
    login: { url: '/login' },
    register: { url: '/register' },
    wineClub: { ...wineClub, view: () => withWayBack(wineClub.view?.({})) },
    club: { ...club, view: params => withWayBack(club.view?.(params)) },
    termsAndConditions: {
      url: '/terms-and-conditions',
      view: () =>
        withWayBack(legalScreen(storeId(), id => orvix().getTermsAndConditions(id, true))),
    },
    privacyPolicy: {
      url: '/privacy-policy',
      view: () => withWayBack(legalScreen(storeId(), id => orvix().getPrivacyPolicy(id, true))),
    },
  }
}

function legalScreen(storeId: string, load: (storeId: string) => Promise<string>) {
  return (
    <div class="pm-content">
      <LegalDocument key={storeId} load={() => load(storeId)} />
    </div>
  )
}
