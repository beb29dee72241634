import type { ComponentChildren } from 'preact'
import type { CheckoutQuestion } from './checkout-form-answers'

export interface CheckoutRowProps {
  id?: string
  title: ComponentChildren
  /** Text below the title, like "Required". The style sheet hides it when the shopper has answered. */
  subtitle?: string
  /** What the shopper has chosen: "Home". Shown instead of the placeholder. */
  answer?: string
  /** Shown in small letters below the answer. */
  details?: ComponentChildren
  placeholder: string
  /** True if the shopper has tried to order without this answer. */
  hasError?: boolean
  /** Called when the shopper taps the row. Without this function, the row isn't a button. */
  onOpen?(): void
  children?: ComponentChildren
}

/** Row of the checkout with a question, like "Payment", and the shopper's answer. */
export function CheckoutRow(props: CheckoutRowProps) {
  const { id, title, subtitle, answer, details, placeholder, hasError, onOpen, children } = props
  const content = (
    <>
      <RowTitle title={title} subtitle={subtitle} />
      <span class="customer-info-value">
        {answer || placeholder}
        {answer && details && <small>{details}</small>}
      </span>
      <RowIcon hasError={hasError} canOpen={Boolean(onOpen)} />
    </>
  )
  return (
    <RowBox id={id} isAnswered={Boolean(answer)} hasError={hasError}>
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
  hasError?: boolean
  children: ComponentChildren
}

/** The outer element of a row. Its colours show whether the question is answered. */
export function RowBox({ id, isAnswered, hasError, children }: RowBoxProps) {
  const state = [isAnswered && 'is-answered', hasError && 'customer-info-items-error']
  const classes = ['customer-info-items pm-primary-alt-color pm-white-background', ...state]
  return (
    <div id={id} class={classes.filter(Boolean).join(' ')}>
      {children}
    </div>
  )
}

export function RowTitle({ title, subtitle }: Pick<CheckoutRowProps, 'title' | 'subtitle'>) {
  return (
    <span>
      <span class="cart-main-title">{title}</span>
      {subtitle && <span class="customer-info-subtitle">{subtitle}</span>}
    </span>
  )
}

export function RowIcon({ hasError, canOpen }: { hasError?: boolean; canOpen?: boolean }) {
  if (hasError) return <i class="fa fa-alert" />
  return canOpen ? <i class="fa fa-chevron-down" /> : null
}

export function rowId(question: CheckoutQuestion) {
  return `payment-${question}`
}

export function focusRow(question: CheckoutQuestion) {
  const row = document.getElementById(rowId(question))
  row?.querySelector<HTMLElement>('input, button')?.focus()
}
