import { Component } from 'preact'
import { Skeleton } from '../../pieces/skeleton'
import { type Article, kindOf } from './articles'

interface CheckoutProps {
  merchantId?: string
  /** "event", "gift-card" or "wine-club". */
  context?: string
  contextId?: string
}

/** Sells one thing. A page's script may say which a moment after the element. */
export function Checkout(props: CheckoutProps) {
  return <OneCheckout key={Object.values(props).join()} {...props} />
}

class OneCheckout extends Component<CheckoutProps> {
  private article?: Article
  private isMissing = false

  override async componentDidMount() {
    const { merchantId = '', context, contextId = '' } = this.props
    this.article = await kindOf(context)
      .find(merchantId, contextId)
      .catch(() => undefined)
    this.isMissing = !this.article
  }

  render({ context }: CheckoutProps) {
    if (this.isMissing) return <p class="checkout-error">{kindOf(context).missing}</p>
    return (
      <section>
        <h2>CHECKOUT</h2>
        {this.article ? <p>{this.article.name}</p> : <Skeleton lines={['40%', '85%']} />}
      </section>
    )
  }
}
