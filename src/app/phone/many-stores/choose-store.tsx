/*
 * Leads a shopper through a few questions to the list of stores, or to the search for a bottle.
 * The phone's current state decides which step is drawn, so the buttons only change that state,
 * and going back is left to its history. The address and the kind of offer are kept in fields
 * between the steps, and the list receives both at the end. Meanwhile the stores are loaded in the
 * background, from the first step on.
 */
import { Component, createRef } from 'preact'
import type { MerchantRecord } from '../../../client/records/merchant'
import { messages } from '../../../common/message-service'
import { recoverFocusIn } from '../../../pieces/recover-focus'
import { WidgetHeader } from '../../../pieces/widget-header'
import { AppStorePicker } from '../../../stores/picker/app-store-picker'
import type { WantedOffer } from '../../../stores/picker/store-choice'
import { StoresListService } from '../../../stores/stores-list'
import { inBackground } from '../../../tools/in-background'
import { singleFlight } from '../../../tools/single-flight'
import { appConfig } from '../config/app-config-service'
import { type PhoneStates, phoneStates } from '../phone-states'
import { currentStore } from '../store-in-app'
import { LocationStep } from './location-step'
import { multiStoreApp } from './multi-store-app-service'
import { NextSteps } from './next-steps'
import { ProductSearchStep } from './product-search-step'

/**
 * Takes the names from the phone's own states, so a step that doesn't exist there is a type error.
 */
type Step = Extract<keyof PhoneStates, `multistore.${string}`>

const goTo = (step: Step) => inBackground(phoneStates().go(step))
const goBack = () => phoneStates().back()

/** An app's shopper comes to one of its stores: by where she is, or by a bottle that she looks for. */
export class ChooseStore extends Component {
  /**
   * Wraps every step and stays in place when they change, so the focus can be recovered inside it.
   */
  private readonly element = createRef<HTMLDivElement>()
  /**
   * Name of the step that was handled last, to tell a new step from a mere redraw.
   */
  private shown?: string
  /** Where she is, and how she wants her bottles, as far as she has said. */
  private userAddress?: string
  /**
   * Undefined until she has answered, and again after `skip()`.
   */
  private offerType?: WantedOffer
  /** All of them, for a place to which none comes. */
  private merchants: MerchantRecord[] = []

  override componentDidMount() {
    // The first step needs the same as each later one: the focus and the start of loading.
    this.componentDidUpdate()
  }

  /** What did not come is asked for again at the next question: it may be needed after the last one. */
  private readonly loadStores = singleFlight(async () => {
    try {
      const stores = await new StoresListService().getByIds([...multiStoreApp().getStoreIds()])
      // An answer without stores leaves the list empty, which `componentDidUpdate()` takes as not
      // loaded yet.
      this.merchants = stores ?? []
    } catch (failure) {
      // The failure ends here, because nobody waits for this promise. The questions can go on
      // without the stores.
      console.error("Can't fetch merchants", failure)
    }
  })

  /** Each step begins at its question: no keyboard jumps up. */
  override componentDidUpdate() {
    const { name } = phoneStates().current ?? {}
    // A redraw within the same step stops here. Otherwise it would move the focus while she is
    // busy with the question.
    if (name === this.shown) return
    recoverFocusIn(this.element.current)
    if (!this.merchants.length) void this.loadStores()
    this.shown = name
  }

  private readonly setAddress = (address: string) => {
    messages().closeLastError()
    // Set before the step changes: a plain field causes no redraw, so the drawing of a later step
    // has to find it filled.
    this.userAddress = address
    goTo('multistore.offerType')
  }

  /** The way back leads past the question that she did not answer. */
  private readonly skip = () => {
    // She may have answered earlier and come back. After an address and "pickup", for example,
    // skipping must not leave the list with either of them.
    this.userAddress = this.offerType = undefined
    inBackground(phoneStates().go('multistore.merchantList', {}, { replace: true }))
  }

  private setOfferType(type: WantedOffer) {
    // Kept before the list opens, for the same reason as the address.
    this.offerType = type
    goTo('multistore.merchantList')
  }

  render() {
    return (
      <div ref={this.element} class="pm-screen">
        {this.step()}
      </div>
    )
  }

  /**
   * The names here must match those that `goTo()` and `skip()` use, since any other name ends at
   * the welcome screen.
   */
  private step() {
    switch (phoneStates().current?.name) {
      case 'multistore.location':
        return (
          <>
            <WidgetHeader onGoBack={goBack} />
            <LocationStep onAddress={this.setAddress} onSkip={this.skip} />
          </>
        )
      case 'multistore.offerType':
        return (
          <>
            <WidgetHeader onGoBack={goBack} />
            {this.offers()}
          </>
        )
      case 'multistore.merchantList':
        return (
          <>
            <WidgetHeader onGoBack={goBack} />
            {this.stores()}
          </>
        )
      // This step gets `goBack` itself, where the others have a `WidgetHeader` above them.
      case 'multistore.productSearch':
        return <ProductSearchStep onGoBack={goBack} />
      // Also covers the moment when the phone has no current state.
      default:
        return this.welcome()
    }
  }

  private welcome() {
    return (
      <>
        <div class="multistore-welcome pm-primary-background">
          {/* Whoever has no store yet can't do without one. */}
          {currentStore().merchant.id && (
            <button
              type="button"
              class="pm-icon-button"
              aria-label="Close"
              onClick={() => inBackground(phoneStates().go('core.views'))}
            >
              <i class="fa fa-times" />
            </button>
          )}
          <p>Welcome To</p>
          <h1>{appConfig().getParam('merchantName')}</h1>
        </div>
        <div class="multistore">
          <NextSteps
            ways={[
              ['fa-search', 'Search for a product', () => goTo('multistore.productSearch')],
              ['fa-store', 'Choose my store', () => goTo('multistore.location')],
            ]}
          />
        </div>
      </>
    )
  }

  /**
   * Asked only after an address was given: `skip()` goes straight from the location to the list.
   */
  private offers() {
    return (
      <div class="pm-content multistore">
        <h1>How would you like to receive your order?</h1>
        <NextSteps
          ways={[
            ['fa-shopping-basket', 'Pick up from the store', () => this.setOfferType('pickup')],
            ['fa-truck', 'Deliver it to me', () => this.setOfferType('delivery')],
            ['fa-package', 'Shipping', () => this.setOfferType('shipping')],
          ]}
        />
      </div>
    )
  }

  /**
   * Draws with whatever is known by now: after `skip()` the address and the offer are undefined,
   * and `merchants` is empty as long as nothing has loaded. The ids come from the app's own list,
   * so they don't depend on that request.
   */
  private stores() {
    return (
      <>
        <h1 class="pm-unseen">Stores</h1>
        <AppStorePicker
          merchantsIds={multiStoreApp().getStoreIds()}
          merchants={this.merchants}
          currentMerchantId={currentStore().merchant.id}
          offerType={this.offerType}
          userAddress={this.userAddress}
          startWithList
          hasHeader={false}
          onSelect={id => inBackground(multiStoreApp().changeMerchant(id))}
        />
      </>
    )
  }
}
