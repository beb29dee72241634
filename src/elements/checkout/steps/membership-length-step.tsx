/*
 * Asks after how many cycles the membership should end, and stores the number as `limited_cycles`.
 */
import type { StepProps } from '../checkout-steps'
import { ListPicker } from './list-picker'

export function MembershipLengthStep({ checkoutState }: StepProps) {
  // 0 means until canceled; it comes first and is the default. The set drops repeats, so lengths
  // of 0, 6 and 12 give the rows 0, 6 and 12 with 0 just once.
  const { membershipLengths = [], cycleUnit = '' } = checkoutState.options
  return (
    <>
      <p>Choose the subscription period</p>
      <ListPicker
        items={[...new Set([0, ...membershipLengths])]}
        current={checkoutState.allAnswers.limited_cycles ?? 0}
        dataHooks={{
          box: 'current-subscription-period-container',
          option: 'subscription-period-option',
        }}
        renderItem={count => (
          <span>{count ? `${count} ${cycleUnit} cycles` : 'Until canceled'}</span>
        )}
        onChoose={limited_cycles => checkoutState.setAnswers({ limited_cycles })}
      />
    </>
  )
}
