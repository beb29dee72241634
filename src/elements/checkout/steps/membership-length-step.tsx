import type { StepProps } from '../checkout-steps'
import { CurrentChoice } from './current-choice'

export function MembershipLengthStep({ checkoutStore }: StepProps) {
  const { cycleCounts = [], cycleUnit = '' } = checkoutStore.options
  return (
    <>
      <p>Choose the subscription period</p>
      <CurrentChoice
        items={[...new Set([0, ...cycleCounts])]}
        current={checkoutStore.allAnswers.limited_cycles ?? 0}
        dataHooks={{
          box: 'current-subscription-period-container',
          option: 'subscription-period-option',
        }}
        renderItem={count => (
          <span>{count ? `${count} ${cycleUnit} cycles` : 'Until canceled'}</span>
        )}
        onChoose={limited_cycles => checkoutStore.choose({ limited_cycles })}
      />
    </>
  )
}
