import { Fragment } from 'preact'
import { ListEnd } from '../../../pieces/list-end'
import { ProductItem } from '../../catalogue/product-item'
import type { CorporateOrdersStore } from './corporate-orders-store'
import { EditRecipientForm } from './edit-recipient-form'
import { NavigationButtons } from './navigation-buttons'
import { WizardStep } from './wizard-step'

const NO_BUTTONS = { showQuantityControl: false, showProductItemCart: false, showFavorite: false }

/**
 * Whoever has mended one of hundreds finds the ways on near her, and not only at the top; so does
 * whoever has come to the end.
 */
function isFarFromWays(count: number, all: number): boolean {
  const since = count % 10
  return since === 0 || (count === all && since > 3)
}

/** What is known of each recipient, to be mended. */
export function EditRecipients({ store }: { store: CorporateOrdersStore }) {
  const { order, cart, recipients } = store
  if (!order) return null
  const { drafts, isLocked, isSaving } = order
  const waysOn = (
    <NavigationButtons
      showBack
      showContinue
      enableContinue
      isBusy={isSaving}
      notifyBack={store.goBack}
      notifyContinue={store.goOn}
    />
  )
  return (
    <WizardStep title="EDIT DETAILS" note={`${drafts.length} Recipients`} buttons={waysOn}>
      {recipients.getResults().map((draft, place) => (
        <Fragment key={draft.recipient.id}>
          <section class="recipient" aria-label={draft.recipient.name}>
            <ProductItem
              product={cart.firstProduct}
              styleGuide="edit-recipients-page"
              productItemDisplayConfig={NO_BUTTONS}
            />
            <EditRecipientForm order={order} draft={draft} isLocked={isLocked} />
          </section>
          {isFarFromWays(place + 1, drafts.length) && waysOn}
        </Fragment>
      ))}
      <ListEnd list={recipients} />
    </WizardStep>
  )
}
