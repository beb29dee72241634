import { call, register } from '../../bridge/remote-function'
import type { ApiResult } from '../../client/api-result'
import type { ClubRecord } from '../../client/records/club'
import { onShopperChange } from '../../models/on-shopper-change'
import { LatestOnly } from '../../tools/latest-only'
import { createFailureNotice } from '../load-failure-notice'
import type { WineClubPlanInlineWidget } from './wine-club-plan-inline-widget'

type ClubsAnswer = Promise<ApiResult<ClubRecord[]> | null>

/**
 * Gives a widget the store's clubs, and gives them again for another shopper: the backend's answer says which
 * clubs the shopper has joined.
 */
export function loadClubs(widget: WineClubPlanInlineWidget, firstAnswer: ClubsAnswer) {
  const latestRequest = new LatestOnly()

  async function show(request: ClubsAnswer) {
    const isLatest = latestRequest.start()
    const answer = await request
    if (!isLatest()) return
    if (answer) widget.setClubs(answer.data ?? [])
    // If a club is on the page already, it stays, and no message about the failure shows.
    else if (!widget.customElement) widget.element?.append(createFailureNotice(loadAgain))
  }

  /** Asks the backend itself, because `fetchAPI` would return its first answer again. */
  function loadAgain() {
    const answer = call('SDK_doJSON', { method: 'GET', url: widget.clubsPath, data: {} })
    void show(answer.catch(() => null) as ClubsAnswer)
  }

  void show(firstAnswer)
  onShopperChange(loadAgain)
  register('Cart_subscriptionSuccess', async () => loadAgain())
}
