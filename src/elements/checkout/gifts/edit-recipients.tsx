/*
 * Builds the wizard's step in which the shopper checks and corrects each recipient. The drafts
 * come from `recipientLoader`, which returns only the first part of the list, and `ListEnd` gets
 * the same loader to lengthen it. Each draft is shown with the first product of the cart and a
 * form of its own.
 */
import { Fragment } from 'preact'
import { ListEnd } from '../../../pieces/list-end'
import { ProductItem } from '../../catalogue/product-item'
import { EditRecipientForm } from './edit-recipient-form'
import type { GiftWizard } from './gift-wizard'
import { NavigationButtons } from './navigation-buttons'
import { WizardStep } from './wizard-step'

const NO_BUTTONS = { showQuantityControl: false, showProductItemCart: false, showFavorite: false }

/**
 * "Back" and "Continue" show again after every tenth recipient, and after the last one unless the buttons above
 * are near.
 */
function needsButtons(position: number, recipientCount: number): boolean {
  // With 23 recipients, the buttons follow the 10th and the 20th but not the 23rd, because only 3
  // come after the last buttons. With 24, they also follow the 24th.
  const sinceLastButtons = position % 10
  return sinceLastButtons === 0 || (position === recipientCount && sinceLastButtons > 3)
}

export function EditRecipients({ wizard }: { wizard: GiftWizard }) {
  // Without a signed-in shopper the wizard has no order, and nothing is rendered.
  const { order, cart, recipientLoader } = wizard
  if (!order) return null
  const { recipientDrafts, isLocked, isSaving } = order
  // The step and the repeats in the list use the same element, so they are all busy during a save.
  const navigationButtons = (
    <NavigationButtons
      showBack
      showContinue
      enableContinue
      isBusy={isSaving}
      notifyBack={wizard.goBack}
      notifyContinue={wizard.goForward}
    />
  )
  return (
    <WizardStep
      title="EDIT DETAILS"
      note={`${recipientDrafts.length} Recipients`}
      navigationButtons={navigationButtons}
    >
      {recipientLoader.getResults().map((draft, index) => (
        <Fragment key={draft.recipient.id}>
          <section class="recipient" aria-label={draft.recipient.name}>
            <ProductItem
              product={cart.firstProduct}
              styleGuide="edit-recipients-page"
              productItemDisplayConfig={NO_BUTTONS}
            />
            <EditRecipientForm order={order} draft={draft} isLocked={isLocked} />
          </section>
          {needsButtons(index + 1, recipientDrafts.length) && navigationButtons}
        </Fragment>
      ))}
      <ListEnd list={recipientLoader} />
    </WizardStep>
  )
}
