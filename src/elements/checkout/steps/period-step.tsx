/*
 * Lets the shopper limit a subscription to a number of cycles, saved as `limited_cycles`.
 */
import type { StepProps } from '../checkout-steps'
import { CurrentChoice } from './current-choice'

export function PeriodStep({ store }: StepProps) {
  // Zero means no limit and comes first. The set drops a repeated one: cycles of 3, 0 and 6 give
  // 0, 3, 6.
  const { cycles = [], cycle = '' } = store.options
  return (
    <>
      <p>Choose the subscription period</p>
      <CurrentChoice
        items={[...new Set([0, ...cycles])]}
        current={store.data.limited_cycles ?? 0}
        hooks={{
          box: 'current-subscription-period-container',
          option: 'subscription-period-option',
        }}
        row={count => <span>{count ? `${count} ${cycle} cycles` : 'Until canceled'}</span>}
        onChoose={limited_cycles => store.choose({ limited_cycles })}
      />
    </>
  )
}
