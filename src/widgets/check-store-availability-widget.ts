import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { lazyColorScheme } from '../bridge/colors/lazy-color-scheme'
import { addStyle } from '../bridge/page/document-head'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import type { MerchantRecord } from '../client/records/merchant'
import type { ProductOptionRecord, ProductRecord } from '../client/records/product'
import '../tools/late-scripts'
import { importWithRetry } from './import-with-retry'
import { makeElement } from './make-element'

/** The store at which the shopper wants to buy the product. */
export interface StoreChoice {
  product: ProductRecord
  merchant: MerchantRecord
  /** The size and vintage of the product at that store. */
  option: ProductOptionRecord
}

/** Shows the nearest other stores of the site that have the product in the size and vintage that was chosen. */
export class CheckStoreAvailabilityWidget {
  readonly merchant?: MerchantRecord
  readonly merchants_map: Readonly<Record<string, MerchantRecord>>
  /** The window's darkened area, with `contentElement` inside. `close()` and `remove()` close the dialog. */
  container?: HTMLDialogElement
  contentElement?: HTMLElement

  constructor(
    readonly product: ProductRecord,
    readonly merchantId: string,
    readonly merchants: readonly MerchantRecord[],
    readonly colorScheme?: Partial<ColorSchemeMap>,
  ) {
    this.merchants_map = Object.fromEntries(merchants.map(merchant => [merchant.id, merchant]))
    this.merchant = this.merchants_map[merchantId]
  }

  /** Opens a dialog with the stores. `onChange` gets the shopper's choice, and has to close the dialog. */
  async checkAvailability(onChange: (choice: StoreChoice) => void) {
    lazyColorScheme.update(this.colorScheme)
    const loading = makeElement('div', {
      id: 'pm-content-section',
      role: 'status',
      ariaLabel: 'Loading',
    })
    const container = this.open(loading)
    const stores = await importWithRetry(
      async () => (await import('./other-stores')).createOtherStoresList(this, onChange),
      () => loading,
    )
    if (!container.isConnected) return
    loading.removeAttribute('role')
    loading.replaceChildren(stores)
  }

  close() {
    this.container?.remove()
  }

  private open(content: Element) {
    // After two quick taps, the first dialog would stay open below the second.
    document.querySelector('dialog.pellmora-product-availability-wrapper')?.remove()
    // On merchants' pages, `addStyle` puts our host before this path. In the phone app the path must begin with
    // "/", because the app's page is in a folder without our style sheets.
    addStyle(`${pellmoraWidget.hostName ? '' : '/'}styles/store_availability.css`)
    const close = makeElement(
      'button',
      { id: 'pm-close-button', className: 'button-stable' },
      'Close',
    )
    this.contentElement = makeElement(
      'div',
      {
        id: 'pellmora-product-availability',
        className: 'pellmora-product-availability pm-white-background',
      },
      makeElement('h2', { className: 'pm-product-name-title' }, this.product.name ?? ''),
      makeElement(
        'p',
        { className: 'pm-product-name-subtitle' },
        'Select one of the locations below:',
      ),
      content,
      close,
    )
    const container = makeElement(
      'dialog',
      {
        className: 'pellmora-product-availability-wrapper pm-view',
        ariaLabel: 'Other stores',
      },
      this.contentElement,
    )
    // Usually the frame with the product. Browsers don't return the focus to a frame by themselves.
    const opener = document.activeElement as HTMLElement | null
    const closeAndReturnFocus = () => {
      container.remove()
      opener?.focus({ preventScroll: true })
    }
    container.addEventListener('close', closeAndReturnFocus)
    container.addEventListener('click', ({ target }) => {
      if (target === container || target === close) closeAndReturnFocus()
    })
    document.body.append(container)
    if (container.showModal) container.showModal()
    else container.setAttribute('open', '')
    this.container = container
    return container
  }
}
