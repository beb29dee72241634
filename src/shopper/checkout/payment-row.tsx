import type { ComponentChildren } from 'preact'
import type { PaymentQuestion } from './payment-answers'

export interface PaymentRowProps {
  id?: string
  title: ComponentChildren
  /** Shows below the title until there is an answer. */
  subtitle?: string
  /** What the shopper has chosen: "Home". Shown instead of the placeholder. */
  answer?: string
  /** Shown in small letters below the answer. */
  details?: ComponentChildren
  /** Shown while there is no answer, like "Add Card". */
  placeholder: string
  isMissing?: boolean
  /** Called when the shopper taps the row. Without this function the row is no button. */
  onOpen?(): void
  children?: ComponentChildren
}

/** Row of the checkout with a question, like "Payment", and the shopper's answer. */
export function PaymentRow(props: PaymentRowProps) {
  const { id, title, subtitle, answer, details, placeholder, isMissing, onOpen, children } = props
  const content = (
    <>
      <RowTitle title={title} subtitle={subtitle} />
      <span class="customer-info-value">
        {answer || placeholder}
        {answer && details && <small>{details}</small>}
      </span>
      <RowIcon isMissing={isMissing} opens={Boolean(onOpen)} />
    </>
  )
  return (
    <RowBox id={id} isAnswered={Boolean(answer)} isMissing={isMissing}>
      {onOpen ? (
        <button type="button" class="customer-info-open" onClick={onOpen}>
          {content}
        </button>
      ) : (
        <div class="customer-info-open">{content}</div>
      )}
      {children}
    </RowBox>
  )
}

interface RowBoxProps {
  id?: string
  isAnswered: boolean
  isMissing?: boolean
  children: ComponentChildren
}

export function RowBox({ id, isAnswered, isMissing, children }: RowBoxProps) {
  const state = [isAnswered && 'is-answered', isMissing && 'customer-info-items-error']
  const classes = ['customer-info-items pm-primary-alt-color pm-white-background', ...state]
  return (
    <div id={id} class={classes.filter(Boolean).join(' ')}>
      {children}
    </div>
  )
}

export function RowTitle({ title, subtitle }: Pick<PaymentRowProps, 'title' | 'subtitle'>) {
  return (
    <span>
      <span class="cart-main-title">{title}</span>
      {subtitle && <span class="customer-info-subtitle">{subtitle}</span>}
    </span>
  )
}

export function RowIcon({ isMissing, opens }: { isMissing?: boolean; opens?: boolean }) {
  if (isMissing) return <i class="fa fa-alert" />
  return opens ? <i class="fa fa-chevron-down" /> : null
}

export function rowId(question: PaymentQuestion) {
  return `payment-${question}`
}

/** Focuses the field or button in the row of this question. */
export function focusRow(question: PaymentQuestion) {
  const row = document.getElementById(rowId(question))
  row?.querySelector<HTMLElement>('input, button')?.focus()
}
