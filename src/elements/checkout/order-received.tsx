import { Component, type ComponentChildren, createRef } from 'preact'
import { Alert } from '../../pieces/alert'
import { recoverFocus } from '../../pieces/recover-focus'

interface OrderReceivedProps {
  orderNumber?: string
  email?: string
  /** A problem that the shopper should know about, although the order was placed. */
  warning?: string
  children?: ComponentChildren
}

/** This view replaces the checkout, which can be much longer, so it scrolls itself into view. */
export class OrderReceived extends Component<OrderReceivedProps> {
  private readonly title = createRef<HTMLHeadingElement>()

  override componentDidMount() {
    const { current } = this.title
    recoverFocus(current)
    current?.parentElement?.scrollIntoView({ block: 'nearest' })
  }

  render({ orderNumber, email, warning, children }: OrderReceivedProps) {
    return (
      <div class="order-received pm-primary-background">
        <i class="fa fa-check-circle" />
        <h2 ref={this.title} tabIndex={-1}>
          THANK YOU! WE'VE RECEIVED YOUR ORDER
        </h2>
        {orderNumber && <b translate={false}>Order #{orderNumber}</b>}
        <p>
          A copy of your receipt been sent to <span translate={false}>{email}</span>
        </p>
        {children}
        {warning && <Alert>{warning}</Alert>}
      </div>
    )
  }
}
