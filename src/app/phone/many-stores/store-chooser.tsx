/*
 * Leads the shopper through a few questions to a store, with the router's current screen name
 * deciding which question is shown. Each answer is first kept in a field and then moves the router
 * on: welcome, location, offer type, list of stores. The list reads `userAddress` and `offerType`
 * from those fields, so they have to be set before it renders. A store chosen there goes to
 * `multiStoreApp().changeMerchant`. The product search is a separate branch from the welcome and
 * uses neither field.
 */
import { Component, createRef } from 'preact'
import { messages } from '../../../common/message-service'
import { recoverFocusIn } from '../../../pieces/recover-focus'
import { undoLastStep } from '../../../pieces/step-back'
import { WidgetHeader } from '../../../pieces/widget-header'
import { AppStorePicker } from '../../../stores/picker/app-store-picker'
import type { WantedOfferType } from '../../../stores/picker/nearby-store-finder'
import { inBackground } from '../../../tools/in-background'
import { appRouter, type PhoneScreens } from '../app-router'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'
import { AnswerButtons } from './answer-buttons'
import { LocationStep } from './location-step'
import { multiStoreApp } from './multi-store-app-service'
import { ProductSearchScreen } from './product-search-screen'

/**
 * Takes the 'multistore.' names out of all screen names, so `goTo('checkout')` would not compile.
 */
type Step = Extract<keyof PhoneScreens, `multistore.${string}`>

const goTo = (step: Step) => inBackground(appRouter().go(step))
/**
 * The router goes back only if `undoLastStep` had nothing to undo, so one tap never does both.
 */
const goBack = () => undoLastStep() || appRouter().back()

/**
 * Lets the shopper choose one of the app's stores: a store near their address, or a store that has a certain
 * product.
 */
export class StoreChooser extends Component {
  private readonly element = createRef<HTMLDivElement>()
  /**
   * The screen name at the last move of the focus. It is compared with the router's name after
   * each render.
   */
  private shownStep?: string
  /** Undefined if the shopper has skipped the questions for their address and the offer type. */
  private userAddress?: string
  private offerType?: WantedOfferType

  override componentDidMount() {
    // Preact doesn't call `componentDidUpdate` after the first render, so the first question needs
    // this call to get the focus.
    this.componentDidUpdate()
  }

  /** Moves the focus to each new question, and not to its input: that would open the phone's keyboard. */
  override componentDidUpdate() {
    const { name } = appRouter().current ?? {}
    // A render within the same question ends here. Otherwise it could take the focus away from a
    // field while the shopper is typing.
    if (name === this.shownStep) return
    recoverFocusIn(this.element.current)
    this.shownStep = name
  }

  private readonly setAddress = (address: string) => {
    // An earlier try may have left an error such as "Please enter your address" on the screen,
    // which no longer applies.
    messages().closeLastError()
    this.userAddress = address
    goTo('multistore.offerType')
  }

  /**
   * Shows all stores without further questions. "Back" then leads to the welcome, not to the skipped
   * question.
   */
  private readonly skip = () => {
    // Clears both answers, because the shopper may have gone through the questions before and come
    // back. An old 'pickup' would otherwise still reach the list.
    this.userAddress = this.offerType = undefined
    inBackground(appRouter().go('multistore.merchantList', {}, { replace: true }))
  }

  private setOfferType(type: WantedOfferType) {
    this.offerType = type
    goTo('multistore.merchantList')
  }

  render() {
    return (
      <div ref={this.element} class="pm-screen">
        {this.renderStep()}
      </div>
    )
  }

  private renderStep() {
    // There is no step counter besides the router, so "Back" shows the previous question without
    // further work here.
    switch (appRouter().current?.name) {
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
            {this.renderPickupOrDelivery()}
          </>
        )
      case 'multistore.merchantList':
        return (
          <>
            <WidgetHeader onGoBack={goBack} />
            {this.renderStores()}
          </>
        )
      case 'multistore.productSearch':
        return <ProductSearchScreen onGoBack={goBack} />
      // Covers 'multistore.main' and also a router that has no current screen yet.
      default:
        return this.renderWelcome()
    }
  }

  private renderWelcome() {
    return (
      <>
        <div class="multistore-welcome pm-primary-background">
          {/* Without a current store, the shopper has to choose a store before they can close this screen. */}
          {currentStore().merchant.id && (
            <button
              type="button"
              class="pm-icon-button"
              aria-label="Close"
              onClick={() => inBackground(appRouter().go('core.views'))}
            >
              <i class="fa fa-times" />
            </button>
          )}
          <p>Welcome To</p>
          <h1>{appConfig().getParam('merchantName')}</h1>
        </div>
        <div class="multistore">
          <AnswerButtons
            answers={[
              ['fa-search', 'Search for a product', () => goTo('multistore.productSearch')],
              ['fa-store', 'Choose my store', () => goTo('multistore.location')],
            ]}
          />
        </div>
      </>
    )
  }

  private renderPickupOrDelivery() {
    return (
      <div class="pm-content multistore">
        <h1>How would you like to receive your order?</h1>
        <AnswerButtons
          answers={[
            ['fa-shopping-basket', 'Pick up from the store', () => this.setOfferType('pickup')],
            ['fa-truck', 'Deliver it to me', () => this.setOfferType('delivery')],
            ['fa-package', 'Shipping', () => this.setOfferType('shipping')],
          ]}
        />
      </div>
    )
  }

  /**
   * After `skip`, the picker gets undefined for both the address and the offer type. The id of the
   * current store may be empty if no store has been opened yet.
   */
  private renderStores() {
    return (
      <>
        <h1 class="pm-unseen">Stores</h1>
        <AppStorePicker
          merchantsIds={multiStoreApp().getStoreIds()}
          currentMerchantId={currentStore().merchant.id}
          offerType={this.offerType}
          userAddress={this.userAddress}
          startWithList
          hasHeader={false}
          onShopperStoreChosen={id => inBackground(multiStoreApp().changeMerchant(id))}
        />
      </>
    )
  }
}
