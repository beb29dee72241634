import { Component, type ComponentChildren, createRef } from 'preact'
import { MerchantLogo } from '../common/merchant-logo'
import { recoverFocus } from '../pieces/recover-focus'

interface QuestionStepsProps {
  class: string
  /** Name of the current question. */
  step?: string
  logo?: string
  children: ComponentChildren
}

/**
 * Shows one question after another, like those of a sign-in. Each question after the first gets the focus.
 */
export class QuestionSteps extends Component<QuestionStepsProps> {
  private readonly element = createRef<HTMLDivElement>()

  override componentDidMount() {
    recoverFocus(this.element.current)
  }

  override componentDidUpdate({ step }: QuestionStepsProps) {
    // Only a question that follows another gets the focus.
    if (step && step !== this.props.step) this.focus('.pm-input')
  }

  /** Focuses the field, or the whole question if it has none. */
  private focus(selector?: string) {
    const { current } = this.element
    const field = selector && current?.querySelector<HTMLElement>(selector)
    ;(field || current)?.focus({ preventScroll: true })
  }

  render({ class: className, logo, children }: QuestionStepsProps) {
    return (
      <div ref={this.element} class={className} tabIndex={-1}>
        {logo && <MerchantLogo logo={logo} />}
        {children}
      </div>
    )
  }
}
