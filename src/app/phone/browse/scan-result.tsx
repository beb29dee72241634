/*
 * Turns the outcome of a barcode scan into a dialog. `showScanResult` gives the caller's props to
 * the modal service, which adds `hide`, and `ScanResult` draws them without state of its own.
 * Nothing here touches the cart: the caller has to try that first and reports a failure through
 * `refusal`, which switches the icon, the heading and the line below it.
 */
import type { ProductRecord } from '../../../client/records/product'
import { modals } from '../../../common/modal-service'
import { FixedAriaLabelButton } from '../../../pieces/fixed-aria-label-button'
import { inBackground } from '../../../tools/in-background'
import { Markup } from '../../../view/markup'
import { productsNavigation } from './products-navigation'

interface ScanResultProps {
  product: ProductRecord
  /** Why the cart refused the product. Undefined if the product is in the cart. */
  refusal?: string
  /**
   * Called as a plain `go()` from the list of steps, like `goToCheckout`, so neither may depend on
   * `this`.
   */
  scanBarcode(): void
  goToCheckout(): void
}

/**
 * Opens a dialog that says whether the scanned product is in the cart now, with buttons for the next steps.
 */
export function showScanResult(props: ScanResultProps) {
  modals().showModal(({ hide }) => <ScanResult {...props} hide={hide} />, 'after_scan')
}

function ScanResult(props: ScanResultProps & { hide(): void }) {
  const { product, refusal, hide } = props
  // `as const` keeps each entry a tuple, so `go` has a function type in the `map` below. The order
  // counts: the entry at index 0 gets the filled button and no "Or" above it.
  const nextSteps = [
    ['fa-scan', 'Scan another one', props.scanBarcode],
    ['fa-shopping-cart', 'Proceed to checkout', props.goToCheckout],
    [
      'fa-glass',
      'Open Product page',
      () => inBackground(productsNavigation().openProduct(product)),
    ],
  ] as const
  return (
    <div class="pm-screen">
      <header class="widget-header pm-header-background">
        <FixedAriaLabelButton
          fixedAriaLabel="close-scan-options"
          class="close-button pm-icon-button"
          icon="fa-times"
          iconOnly
          onClick={hide}
        >
          Close
        </FixedAriaLabelButton>
      </header>
      <div class={`pm-content after-scan-result ${refusal ? 'is-refused' : ''}`}>
        <i class={`fa ${refusal ? 'fa-alert' : 'fa-check-circle'}`} />
        <h1 tabIndex={-1} data-autofocus>
          <Markup text={refusal ?? product.name} />
        </h1>
        {!refusal && <p>Was added to your cart</p>}
      </div>
      <div class="after-scan-ways">
        {nextSteps.map(([icon, text, go], index) => (
          <>
            {index > 0 && <p class="hr-sect">Or</p>}
            <button
              type="button"
              // "Scan another one" stands out: shoppers often scan several bottles.
              class={index ? 'button-pellmora-outline' : 'button-pellmora-alt'}
              onClick={() => {
                // Closes before the step runs, so a step that opens another dialog or screen
                // doesn't start underneath this one.
                hide()
                go()
              }}
            >
              <i class={`fa ${icon}`} /> {text}
            </button>
          </>
        ))}
      </div>
    </div>
  )
}
