/*
 * Runs a sample app with several stores, in which the shopper picks a store for an offer type or
 * searches for a bottle across all of them. The module first sets up the API, the location and the
 * tile element, then requests the stores' details and mounts the app. The plain object "app" holds
 * all of its state: handlers and registered actions write to it, and each rendering reads it
 * afresh.
 */
import { provideLocation } from '../../../src/bridge/location-provider'
import { orvix } from '../../../src/client/orvix'
import type { MerchantRecord } from '../../../src/client/records/merchant'
import { actions } from '../../../src/common/actions'
import { TILE } from '../../../src/elements/catalogue/tile'
import { defineElement } from '../../../src/elements/define-element'
import {
  MultiStoreProductSearchBox,
  MultiStoreProductSearchResults,
} from '../../../src/store-front/multi-store-search/multi-store-product-search'
import { AppStorePicker } from '../../../src/stores/picker/app-store-picker'
import type { WantedOffer } from '../../../src/stores/picker/store-choice'
import { mount } from '../../../src/view/refresh'
import { ColorSwitch } from './gallery/color-switch'

// The host and the key must be set before getMultipleDetails below, which is called while this
// module is still loading.
orvix().setAPIHostByOrigin('http://127.0.0.1:3001')
orvix().setAPIKey('tarrow-finch-stores')
provideLocation()
defineElement(TILE)

/**
 * The three ids differ only in their last two digits, 01 to 03.
 */
const STORES = ['01', '02', '03'].map(end => `64b0c7d1e2f3a4b5c6d7e8${end}`)
const OFFERS: readonly WantedOffer[] = ['pickup', 'delivery', 'shipping']

/** What an app with several stores knows of its shopper, before she buys anything. */
const app = {
  currentMerchantId: undefined as string | undefined,
  offerType: 'pickup' as WantedOffer,
  userAddress: new URLSearchParams(location.search).get('address') ?? '',
  isSearching: false,
  query: '',
  merchants: [] as MerchantRecord[],
}
void orvix()
  .merchants.getMultipleDetails(STORES)
  .then(({ data }) => {
    // The list is empty until the answer arrives, and stays an array if the answer has no data, so
    // the picker always receives an array.
    app.merchants = data ?? []
  })

function App() {
  const { currentMerchantId, offerType, userAddress, isSearching, query, merchants } = app
  return (
    <div class="phone">
      <div class="phone-head">
        {OFFERS.map(offer => (
          <button
            key={offer}
            type="button"
            class={`pm-toggle-button ${offer === offerType ? 'active' : ''}`}
            onClick={() => {
              // The picker below has the offer type as its key. A new type therefore makes Preact
              // build a new picker, without the state of the old one.
              app.offerType = offer
            }}
          >
            {offer}
          </button>
        ))}
        <button
          type="button"
          class={`pm-toggle-button ${isSearching ? 'active' : ''}`}
          onClick={() => {
            app.isSearching = !isSearching
          }}
        >
          Find a bottle
        </button>
        <ColorSwitch />
      </div>
      {isSearching ? (
        <div class="pm-content pm-stack">
          <MultiStoreProductSearchBox
            query={query}
            onQuery={text => {
              app.query = text
            }}
          />
          <MultiStoreProductSearchResults merchantIds={STORES} query={query} />
        </div>
      ) : (
        <AppStorePicker
          key={offerType}
          merchantsIds={STORES}
          merchants={merchants}
          currentMerchantId={currentMerchantId}
          offerType={offerType}
          userAddress={userAddress}
          startWithList
          onSelect={changeStore}
        />
      )}
    </div>
  )
}

/**
 * The picker and both actions below change the store through here, so currentMerchantId has one
 * place where it is set after the start.
 */
function changeStore(id: string) {
  app.currentMerchantId = id
}

actions().registerAction('changeMerchant', ({ merchant_id }) => changeStore(merchant_id))
// An openProduct call may come without a merchant_id. The id then becomes an empty string, not
// undefined as at the start.
actions().registerAction('openProduct', ({ merchant_id }) => changeStore(merchant_id ?? ''))
mount(App, document.getElementById('app')!)
