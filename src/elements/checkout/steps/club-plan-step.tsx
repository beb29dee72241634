/*
 * Shows the club's plans as a list in which one can be chosen. The plans come from the options and
 * the choice is kept in the `addons` answer, which marks the chosen row on the next render.
 */
import { Choice } from '../../../pieces/choice'
import { formatMoney } from '../../../tools/money'
import type { StepProps } from '../checkout-steps'

export function ClubPlanStep({ checkoutState }: StepProps) {
  const { plans, cycleUnit } = checkoutState.options
  // The answer is a list, but this step reads only its first entry and writes a list of one, so a
  // new choice replaces the earlier one.
  const [chosen] = checkoutState.allAnswers.addons ?? []
  return (
    <>
      <p>Choose plan:</p>
      {plans?.map(plan => {
        // A plan whose amount is missing or 0 shows no price, because `Number(undefined)` is NaN
        // and fails the comparison too. Without a `cycleUnit` the price stands alone, with no
        // slash.
        const { id, description, subtotal_amount } = plan
        // Comparing ids keeps the row marked even if the answer holds another object for the same
        // plan.
        const isChosen = id === chosen?.id
        return (
          <Choice
            key={id}
            chosen={isChosen}
            class={`addon-option ${isChosen ? 'addon-option-active' : ''}`}
            data-hook="addon-option"
            onClick={() => checkoutState.setAnswers({ addons: [plan] })}
          >
            <i class={`fa fa-${isChosen ? 'check-circle' : 'circle-o'}`} />
            <span class="addon-row">
              <b data-hook="addon-description">{description}</b>{' '}
              {Number(subtotal_amount) > 0 && (
                <span translate={false} data-hook="addon-price">
                  {[formatMoney(subtotal_amount), cycleUnit].filter(Boolean).join(' / ')}
                </span>
              )}
            </span>
          </Choice>
        )
      })}
    </>
  )
}
