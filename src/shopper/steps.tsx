import { Component, type ComponentChildren, createRef } from 'preact'
import { MerchantLogo } from '../common/merchant-logo'
import { recoverFocus } from '../pieces/recover-focus'

interface StepsProps {
  class: string
  /** Which question shows. */
  step?: string
  logo?: string
  children: ComponentChildren
}

/** Questions of which one shows. Whoever has answered one finds the focus in the next. */
export class Steps extends Component<StepsProps> {
  private readonly element = createRef<HTMLDivElement>()

  override componentDidMount() {
    recoverFocus(this.element.current)
  }

  override componentDidUpdate({ step }: StepsProps) {
    // The first question is not one that follows another.
    if (step && step !== this.props.step) this.focus('.pm-input')
  }

  /** The whole, where there is nothing to type: no keyboard should jump up. */
  private focus(selector?: string) {
    const { current } = this.element
    const field = selector && current?.querySelector<HTMLElement>(selector)
    ;(field || current)?.focus({ preventScroll: true })
  }

  render({ class: className, logo, children }: StepsProps) {
    return (
      <div ref={this.element} class={className} tabIndex={-1}>
        {logo && <MerchantLogo logo={logo} />}
        {children}
      </div>
    )
  }
}
