import { signInIfNeeded } from '../account/sign-in-if-needed'
import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { EventRecord } from '../client/records/event'
import type { SentOrderRecord } from '../client/records/item-order'
import { messages } from '../common/message-service'
import { onShopperChange } from '../models/on-shopper-change'
import { whenShopperSignsOut } from '../models/when-shopper-signs-out'
import { loadForTap } from '../shopper/load-for-tap'
import { withSpinner } from '../shopper/with-spinner'
import { inBackground } from '../tools/in-background'
import { latestOnly } from '../tools/latest-only'
import { singleFlight } from '../tools/single-flight'

const checkout = () => import('../account/item-order/order-popups')

/** How a shopper gets into an event: she says that she comes, or has tickets. */
export class EventAttendance {
  /** Hers, if she has bought some. */
  tickets?: SentOrderRecord
  private isAnswered = false
  /** Only to those who are signed in the store tells that they hold none. */
  private isSignedIn = false
  /** Why it isn't known which tickets she has: the store refused to say, or its answer got lost. */
  private failure: unknown
  private readonly looks = latestOnly()
  /** How many shoppers have left: what was asked for one of them is not for the next one. */
  private partings = 0
  /** Whether its page shows: over the next one nobody is asked anything of this event. */
  private isShown = true
  private readonly isWanted = () => this.isShown

  constructor(
    private readonly merchantId: string,
    private readonly event: EventRecord,
  ) {}

  get needsTickets(): boolean {
    return Boolean(this.event.event_tickets_config?.enable)
  }

  /** Whether it is known what she has; that she comes the event itself says. */
  get hasLoaded(): boolean {
    return this.isAnswered || !this.needsTickets
  }

  /** Keeps to whoever is signed in. Returns the end of it. */
  followShopper(): () => void {
    if (this.needsTickets) void this.lookForTickets()
    const ends = [
      whenShopperSignsOut(() => this.partings++),
      onShopperChange(() => {
        this.tickets = undefined
        this.isAnswered = false
        void (this.needsTickets ? this.lookForTickets() : this.lookWhetherSheComes())
      }),
    ]
    return () => {
      this.isShown = false
      for (const end of ends) end()
    }
  }

  private async lookForTickets() {
    const { loose_reference = '' } = this.event
    const isLatest = this.looks()
    this.failure = "Couldn't find the given ordered items."
    const orders = await orvix()
      .payments.getSentOrders(this.merchantId, loose_reference)
      .catch(reason => {
        this.failure = reason
        return undefined
      })
    if (isLatest()) this.know(orders?.[0], orders !== undefined)
    return orders
  }

  private know(tickets: SentOrderRecord | undefined, isSignedIn: boolean) {
    this.looks() // What was asked before knows less.
    Object.assign(this, { tickets, isSignedIn, isAnswered: true })
  }

  private async lookWhetherSheComes() {
    const { event, merchantId } = this
    const isLatest = this.looks()
    const answer = await orvix()
      .merchants.getEvent(merchantId, event.id)
      .catch(() => undefined)
    if (isLatest() && answer?.data) event.is_attending = answer.data.event.is_attending
  }

  /** Says that she comes, or that she does not come after all. */
  readonly attend = singleFlight(async () => {
    const { event, merchantId } = this
    const isComing = !event.is_attending
    if (!(await signInIfNeeded(merchantId, this.isWanted))) return
    const { partings } = this
    try {
      const answer = await dataOrThrow(
        orvix().merchants.attendToEvent(merchantId, event.id, isComing),
      )
      if (partings !== this.partings) return
      this.looks() // Likewise.
      event.is_attending = answer?.event.is_attending
    } catch (failure) {
      messages().error(failure)
    }
  })

  /** She is about to: what she needs then may come already. */
  readonly preloadCheckout = () => {
    if (this.needsTickets) inBackground(checkout())
  }

  /** Shows the tickets that she has; sells her some, if she has none. */
  readonly openTickets = singleFlight(async () => {
    const popups = await loadForTap(checkout)
    if (!popups || !this.isShown) return
    if (!this.tickets && this.isSignedIn) {
      const { partings } = this
      let hasNone = false
      // She may have bought some on another device since this page was opened.
      await this.sell(popups, async () => {
        await withSpinner(() => this.lookForTickets())
        hasNone = !this.tickets && this.isSignedIn && this.isShown && partings === this.partings
        return hasNone
      })
      if (hasNone || !this.isShown || partings !== this.partings) return
    }
    if (!this.tickets && !this.isSignedIn) {
      if (!(await signInIfNeeded(this.merchantId, this.isWanted))) return
      const { partings } = this
      const orders = await this.lookForTickets()
      if (partings !== this.partings || !this.isShown) return
      // Without an answer nobody knows whether she has some already.
      if (!orders) return void messages().error(this.failure)
      this.know(orders[0], true)
    }
    if (this.tickets) return popups.openPastOrder(this.tickets)
    await this.sell(popups)
  })

  private async sell(
    popups: Awaited<ReturnType<typeof checkout>>,
    isWanted?: () => Promise<boolean>,
  ) {
    const { event, merchantId } = this
    const ticket = {
      item_type: 'event_ticket',
      item_id: event.id,
      item_description: event.title,
      item_quantity: 1,
    } as const
    // Fails only when she gives up.
    const order = await popups
      .openCheckout(merchantId, [ticket], event.loose_reference, isWanted)
      .catch(() => undefined)
    if (order) this.know(order, true)
  }
}
