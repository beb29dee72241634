import { clubScreenStates } from '../../../clubs/club-screen-states'
import { inBackground } from '../../../tools/in-background'
import type { StateTable } from '../../../view/state-params'
import { createClubBrowsingScreens } from '../../club-browsing-screens'
import { appRouter, type PhoneScreens } from '../app-router'
import { currentStore } from '../current-store'
import { orderFlow } from '../order-flow'

const headerParams = { title: 'Wine Club', canGoBack: true }
// `wineClub` is the list of clubs, and `club` is a single club.
const { wineClub, club } = createClubBrowsingScreens({
  storeId: () => currentStore().merchant.id,
  page: orderFlow,
  goToClub: club => inBackground(appRouter().go('club', { club })),
  /** The store can give its clubs another name, which the app's header then shows. */
  onClubsNameLoaded: title => {
    if (appRouter().current?.name === 'wineClub') appRouter().updateParams({ title })
  },
})
const { wineClubCheckout, wineClubConfirmation, wineClubSubscriptionInfo } =
  clubScreenStates(orderFlow)

type ClubScreenName = 'wineClub' | 'club' | keyof ReturnType<typeof clubScreenStates>

/** The screens of the store's wine clubs, from their list to a membership. */
export const clubScreens: Pick<StateTable<PhoneScreens>, ClubScreenName> = {
  wineClub: { ...wineClub, params: headerParams },
  club: { ...club, params: { ...club.params, ...headerParams } },
  wineClubCheckout: {
    ...wineClubCheckout,
    params: { ...wineClubCheckout.params, ...headerParams },
  },
  wineClubConfirmation: {
    ...wineClubConfirmation,
    params: { ...wineClubConfirmation.params, title: headerParams.title },
  },
  wineClubSubscriptionInfo: {
    ...wineClubSubscriptionInfo,
    params: { ...wineClubSubscriptionInfo.params, ...headerParams },
  },
}
