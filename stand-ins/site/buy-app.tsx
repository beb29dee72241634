import { Component, createElement, render } from 'preact'
import { PROVIDENCE } from '../backend/shop/stores'

const SOLD = [
  { name: 'A ticket', context: 'event', id: 'loire-tasting' },
  { name: 'A gift', context: 'gift-card', id: 'gift-any' },
  { name: 'A club', context: 'wine-club', id: 'everyday-four' },
]

/** An app around the checkout, which draws itself anew each second and never loads another page. */
class BuyApp extends Component<object, { now: Date; sold: (typeof SOLD)[number] }> {
  override state = { now: new Date(), sold: SOLD[0]! }

  override componentDidMount() {
    setInterval(() => this.setState({ now: new Date() }), 1000)
  }

  render() {
    const { now, sold } = this.state
    return (
      <main class="column">
        <nav>
          {SOLD.map(thing => (
            <button type="button" onClick={() => this.setState({ sold: thing })}>
              {thing.name}
            </button>
          ))}
        </nav>
        <p>It is {now.toLocaleTimeString('en-US')} in Providence, and we are open.</p>
        {createElement('pm-elements.checkout', {
          'merchant-id': PROVIDENCE,
          context: sold.context,
          'context-id': sold.id,
        })}
      </main>
    )
  }
}

render(<BuyApp />, document.getElementById('app')!)
