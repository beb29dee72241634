import { Fragment } from 'preact'
import { ListEnd } from '../../../pieces/list-end'
import { ProductItem } from '../../catalogue/product-item'
import type { CorporateOrdersStore } from './corporate-orders-store'
import { EditRecipientForm } from './edit-recipient-form'
import { NavigationButtons } from './navigation-buttons'
import { WizardStep } from './wizard-step'

const NO_BUTTONS = { showQuantityControl: false, showProductItemCart: false, showFavorite: false }

/**
 * Whether the navigation buttons show again below a recipient: after every tenth, and after the last one
 * unless other buttons are near.
 */
function needsButtons(count: number, all: number): boolean {
  const sinceLastButtons = count % 10
  return sinceLastButtons === 0 || (count === all && sinceLastButtons > 3)
}

/** The data of each recipient, which the shopper can correct. */
export function EditRecipients({ store }: { store: CorporateOrdersStore }) {
  const { order, cart, recipients } = store
  if (!order) return null
  const { drafts, isLocked, isSaving } = order
  const navigationButtons = (
    <NavigationButtons
      showBack
      showContinue
      enableContinue
      isBusy={isSaving}
      notifyBack={store.goBack}
      notifyContinue={store.goForward}
    />
  )
  return (
    <WizardStep
      title="EDIT DETAILS"
      note={`${drafts.length} Recipients`}
      buttons={navigationButtons}
    >
      {recipients.getResults().map((draft, index) => (
        <Fragment key={draft.recipient.id}>
          <section class="recipient" aria-label={draft.recipient.name}>
            <ProductItem
              product={cart.firstProduct}
              styleGuide="edit-recipients-page"
              productItemDisplayConfig={NO_BUTTONS}
            />
            <EditRecipientForm order={order} draft={draft} isLocked={isLocked} />
          </section>
          {needsButtons(index + 1, drafts.length) && navigationButtons}
        </Fragment>
      ))}
      <ListEnd list={recipients} />
    </WizardStep>
  )
}
