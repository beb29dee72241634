import { signInIfNeeded } from '../account/sign-in-if-needed'
import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { EventRecord } from '../client/records/event'
import type { SentOrderRecord } from '../client/records/item-order'
import { messages } from '../common/message-service'
import { onPossibleSignOut } from '../models/on-possible-sign-out'
import { onShopperChange } from '../models/on-shopper-change'
import { loadWithSpinner } from '../shopper/load-with-spinner'
import { withSpinner } from '../shopper/with-spinner'
import { inBackground } from '../tools/in-background'
import { joinRepeatedCalls } from '../tools/join-repeated-calls'
import { LatestOnly } from '../tools/latest-only'

const loadCheckout = () => import('../account/item-order/order-popups')

/**
 * Knows whether the shopper attends an event, and sells them tickets. For an event without tickets, the
 * shopper only tells the store that they will come.
 */
export class EventAttendance {
  /** The order with the shopper's tickets, if there is one. */
  ticketOrder?: SentOrderRecord
  private isTicketRequestDone = false
  /**
   * Whether the backend has answered with the tickets of a signed-in shopper. If not, the shopper may have
   * tickets that didn't load.
   */
  private wasSignedInAtLoad = false
  /** Why the tickets didn't load: the backend has refused the request, or its answer got lost. */
  private loadFailure: unknown
  private readonly latestTicketRequest = new LatestOnly()
  private readonly latestEventRequest = new LatestOnly()
  /** If this changes during a request, the answer is ignored: it belongs to the shopper who signed out. */
  private signOutCount = 0
  /** Whether the event's page is still open. Once it is closed, no dialog about the event opens. */
  private isPageOpen = true
  private readonly isSignInWanted = () => this.isPageOpen

  constructor(
    private readonly merchantId: string,
    private readonly event: EventRecord,
  ) {}

  get needsTickets(): boolean {
    return Boolean(this.event.event_tickets_config?.enable)
  }

  get isSoldOut(): boolean {
    return this.needsTickets && this.event.event_tickets_config?.available_tickets === 0
  }

  /** Whether the request for the shopper's tickets has ended. Always true for an event without tickets. */
  get hasLoaded(): boolean {
    return this.isTicketRequestDone || !this.needsTickets
  }

  /**
   * Loads the shopper's tickets. After each sign-in or sign-out, loads the tickets or the attendance again.
   * Returns a function that has to be called when the event's page closes.
   */
  keepUpToDate(): () => void {
    if (this.needsTickets) void this.loadTickets()
    const stopFunctions = [
      onPossibleSignOut(() => this.signOutCount++),
      onShopperChange(() => {
        this.ticketOrder = undefined
        this.isTicketRequestDone = false
        this.latestEventRequest.ignorePending()
        void (this.needsTickets ? this.loadTickets() : this.loadEvent())
      }),
    ]
    return () => {
      this.isPageOpen = false
      for (const stop of stopFunctions) stop()
    }
  }

  private async loadTickets() {
    const { loose_reference = '' } = this.event
    const { signOutCount } = this
    const isLatest = this.latestTicketRequest.start()
    this.loadFailure = "Couldn't find the given ordered items."
    const orders = await orvix()
      .payments.getSentOrders(this.merchantId, loose_reference)
      .catch(reason => {
        this.loadFailure = reason
        return undefined
      })
    if (signOutCount !== this.signOutCount) return orders
    // Known tickets stay if the request has failed, or if they were bought or found since it was sent.
    if (!this.ticketOrder || (orders && isLatest()))
      this.setTicketOrder(orders?.[0], orders !== undefined)
    return orders
  }

  private setTicketOrder(order: SentOrderRecord | undefined, isSignedIn: boolean) {
    this.latestTicketRequest.ignorePending()
    this.ticketOrder = order
    this.wasSignedInAtLoad = isSignedIn
    this.isTicketRequestDone = true
  }

  /** Loads what may have changed elsewhere: the shopper's tickets or attendance, and how many tickets are left. */
  readonly reload = async () => {
    if (this.needsTickets) await this.loadTickets()
    await this.loadEvent()
  }

  private async loadEvent() {
    const { event, merchantId } = this
    const isLatest = this.latestEventRequest.start()
    const answer = await orvix()
      .merchants.getEvent(merchantId, event.id)
      .catch(() => undefined)
    // The store may have removed the event since this page opened.
    const newest = answer?.data?.event
    if (!isLatest() || !newest) return
    const { is_attending, event_tickets_config } = newest
    Object.assign(event, { is_attending, event_tickets_config })
  }

  /** Tells the store that the shopper attends, or no longer attends. */
  readonly toggleAttendance = joinRepeatedCalls(async () => {
    const { event, merchantId } = this
    const isComing = !event.is_attending
    if (!(await signInIfNeeded(merchantId, this.isSignInWanted))) return
    const { signOutCount } = this
    try {
      const answer = await dataOrThrow(
        orvix().merchants.attendToEvent(merchantId, event.id, isComing),
      )
      if (signOutCount !== this.signOutCount) return
      this.latestEventRequest.ignorePending()
      event.is_attending = answer?.event.is_attending
    } catch (failure) {
      messages().failure(failure)
    }
  })

  /** Loads the checkout's script before the shopper taps the button, so that the tap opens it faster. */
  readonly preloadCheckout = () => {
    if (this.needsTickets) inBackground(loadCheckout())
  }

  /** Shows the shopper's tickets. If they have none, opens the checkout for a ticket. */
  readonly openTicketsOrCheckout = joinRepeatedCalls(async () => {
    const popups = await loadWithSpinner(loadCheckout)
    if (!popups || !this.isPageOpen) return
    if (!this.ticketOrder && this.wasSignedInAtLoad) {
      const { signOutCount } = this
      let hasNoTickets = false
      // The shopper may have bought tickets on another device since this page opened. So their tickets load
      // again, together with the prices.
      await this.openTicketCheckout(popups, async () => {
        await withSpinner(() => this.loadTickets())
        hasNoTickets =
          !this.ticketOrder &&
          this.wasSignedInAtLoad &&
          this.isPageOpen &&
          signOutCount === this.signOutCount
        return hasNoTickets
      })
      if (hasNoTickets || !this.isPageOpen || signOutCount !== this.signOutCount) return
    }
    if (!this.ticketOrder && !this.wasSignedInAtLoad) {
      if (!(await signInIfNeeded(this.merchantId, this.isSignInWanted))) return
      const { signOutCount } = this
      const orders = await this.loadTickets()
      if (signOutCount !== this.signOutCount || !this.isPageOpen) return
      // Without an answer, the checkout doesn't open: the shopper may already have tickets.
      if (!orders) return void messages().failure(this.loadFailure)
      this.setTicketOrder(orders[0], true)
    }
    if (this.ticketOrder) return popups.openPastOrder(this.ticketOrder)
    await this.openTicketCheckout(popups)
  })

  /**
   * Opens the checkout for a ticket. `isStillWanted` is called while the prices load: the checkout opens only
   * if it resolves with true.
   */
  private async openTicketCheckout(
    popups: Awaited<ReturnType<typeof loadCheckout>>,
    isStillWanted?: () => Promise<boolean>,
  ) {
    if (this.isSoldOut) {
      if (!isStillWanted || (await isStillWanted())) messages().error('This event is sold out.')
      return
    }
    const { event, merchantId } = this
    const ticket = {
      item_type: 'event_ticket',
      item_id: event.id,
      item_description: event.title,
      item_quantity: 1,
    } as const
    // Fails if the shopper cancels, or if `isStillWanted` resolves with false.
    const order = await popups
      .openCheckout(merchantId, [ticket], event.loose_reference, isStillWanted)
      .catch(() => undefined)
    if (order) this.setTicketOrder(order, true)
  }
}
