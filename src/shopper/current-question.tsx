import { Component, type ComponentChildren, createRef } from 'preact'
import { MerchantLogo } from '../common/merchant-logo'
import { recoverFocus } from '../pieces/recover-focus'

interface CurrentQuestionProps {
  class: string
  /** Name of the current question. */
  step?: string
  logo?: string
  children: ComponentChildren
}

/** Shows the current question of a sign-in or sign-up. */
export class CurrentQuestion extends Component<CurrentQuestionProps> {
  private readonly element = createRef<HTMLDivElement>()

  override componentDidMount() {
    recoverFocus(this.element.current)
  }

  override componentDidUpdate({ step: previousStep }: CurrentQuestionProps) {
    // The first question has no previous step. It must not take the focus from the rest of the page.
    if (previousStep && previousStep !== this.props.step) this.focusQuestion()
  }

  private focusQuestion() {
    const { current } = this.element
    const field = current?.querySelector<HTMLElement>('.pm-input')
    ;(field || current)?.focus({ preventScroll: true })
  }

  render({ class: className, logo, children }: CurrentQuestionProps) {
    return (
      <div ref={this.element} class={className} tabIndex={-1}>
        {logo && <MerchantLogo logo={logo} />}
        {children}
      </div>
    )
  }
}
