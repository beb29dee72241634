import { Component, createElement, render } from 'preact'
import { PROVIDENCE_ID } from '../backend/shop/stores'

const PURCHASE_CHOICES = [
  { name: 'A ticket', context: 'event', id: 'loire-tasting' },
  { name: 'A gift', context: 'gift-card', id: 'gift-any' },
  { name: 'A club', context: 'wine-club', id: 'everyday-four' },
]

/**
 * A merchant's single-page app that contains our checkout element. Such an app can render again at any
 * time, here every second. What the shopper has entered in the checkout must stay.
 */
class CheckoutApp extends Component<
  object,
  { now: Date; purchase: (typeof PURCHASE_CHOICES)[number] }
> {
  override state = { now: new Date(), purchase: PURCHASE_CHOICES[0]! }

  override componentDidMount() {
    setInterval(() => this.setState({ now: new Date() }), 1000)
  }

  render() {
    const { now, purchase } = this.state
    return (
      <main class="column">
        <nav>
          {PURCHASE_CHOICES.map(choice => (
            <button type="button" onClick={() => this.setState({ purchase: choice })}>
              {choice.name}
            </button>
          ))}
        </nav>
        <p>It is {now.toLocaleTimeString('en-US')} in Providence, and we are open.</p>
        {createElement('pm-elements.checkout', {
          'merchant-id': PROVIDENCE_ID,
          context: purchase.context,
          'context-id': purchase.id,
        })}
      </main>
    )
  }
}

render(<CheckoutApp />, document.getElementById('app')!)
