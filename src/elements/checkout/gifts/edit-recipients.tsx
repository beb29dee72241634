import { ListEnd } from '../../../pieces/list-end'
import { ProductItem } from '../../catalogue/product-item'
import type { CorporateOrdersStore } from './corporate-orders-store'
import { EditRecipientForm } from './edit-recipient-form'
import { NavigationButtons } from './navigation-buttons'
import { WizardStep } from './wizard-step'

const NO_BUTTONS = { showQuantityControl: false, showProductItemCart: false, showFavorite: false }

/** What is known of each recipient, to be mended. */
export function EditRecipients({ store }: { store: CorporateOrdersStore }) {
  const { order, cart, recipients } = store
  if (!order) return null
  const { drafts, isLocked, isSaving } = order
  return (
    <WizardStep
      title="EDIT DETAILS"
      note={`${drafts.length} Recipients`}
      buttons={
        <NavigationButtons
          showBack
          showContinue
          enableContinue
          isBusy={isSaving}
          notifyBack={store.goBack}
          notifyContinue={store.goOn}
        />
      }
    >
      {recipients.getResults().map(draft => (
        <section class="recipient" key={draft.recipient.id} aria-label={draft.recipient.name}>
          <ProductItem
            product={cart.firstProduct}
            styleGuide="edit-recipients-page"
            productItemDisplayConfig={NO_BUTTONS}
          />
          <EditRecipientForm order={order} draft={draft} isLocked={isLocked} />
        </section>
      ))}
      <ListEnd list={recipients} />
    </WizardStep>
  )
}
