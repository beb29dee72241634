/*
 * Draws a small wine site with two nested routes: the cellar page lists the wines, and its Outlet
 * leaves room for the page of the chosen one. A click hands the Wine object itself to the router,
 * and the wine page changes the price on that same object, so a new price lasts while the shopper
 * visits other wines. The note and the sips are plain fields of their components and the prices
 * live in WINES, so none of them passes through Preact's setState.
 */
import { Component } from 'preact'
import { ElementHost } from '../../src/view/element-host'
import { Outlet } from '../../src/view/outlet'
import { mount } from '../../src/view/redraw'
import { Router } from '../../src/view/router'
import { WINE_GLASS_TAG, WineGlass } from './pieces/wine-glass'

interface Wine {
  name: string
  about: string
  colour: string
  price?: number
}

const WINES: Wine[] = [
  {
    name: 'Hillside Red',
    about: 'Oakmoor, 2019. Plum, cedar and a long finish.',
    colour: '#7a2335',
    price: 18,
  },
  {
    name: 'Harbour White',
    about: 'Saltmarsh, 2022. Lime and sea air, very dry.',
    colour: '#d8c56a',
    price: 14.5,
  },
  {
    name: 'Orchard Rosé',
    about: 'Fenwick, 2023. Strawberries without the sugar.',
    colour: '#e08a86',
    price: 16,
  },
]

/** Keeps the typed note while the shopper looks at other wines. */
class CellarPage extends Component {
  /**
   * A field lives as long as its component instance, so the note is lost once the cellar page is
   * unmounted.
   */
  note = ''

  /**
   * The buttons and the route share the objects in WINES, so === is enough to mark the current
   * wine. A copy with equal fields would not match.
   */
  override render() {
    return (
      <div class="cellar">
        <nav aria-label="Wines">
          {WINES.map(wine => (
            <button
              type="button"
              key={wine.name}
              aria-current={router.current?.params.wine === wine}
              onClick={() => router.go('cellar.wine', { wine })}
            >
              {wine.name}
            </button>
          ))}
          <label>
            Your note
            <textarea
              rows={4}
              placeholder="It stays while you look around."
              value={this.note}
              onInput={event => {
                this.note = event.currentTarget.value
              }}
            />
          </label>
        </nav>
        <Outlet />
      </div>
    )
  }
}

class WinePage extends Component<{ wine: Wine }> {
  /**
   * Counts for this component instance and not for a wine; the glass adds to it through the onSip
   * input.
   */
  sips = 0

  /**
   * The page also works while the glass's tag is still undefined. customElements.define throws for
   * a name that is taken, so the button that defines it is drawn only as long as the registry
   * lacks the tag.
   */
  override render() {
    const { wine } = this.props
    return (
      <article>
        <ElementHost name={WINE_GLASS_TAG} inputs={{ wine, onSip: () => this.sips++ }} />
        <div>
          <h1>{wine.name}</h1>
          <p class="lead">{wine.about}</p>
          <Price wine={wine} />
          <p class="choices">
            <button
              type="button"
              class="site"
              onClick={() => {
                // A lost price counts as 18, so the next click gives 19. Harbour White goes from
                // 14.5 to 15.5.
                wine.price = (wine.price ?? 18) + 1
              }}
            >
              Raise the price
            </button>
            <button
              type="button"
              class="site quiet"
              onClick={() => {
                // From now on toFixed in Price meets undefined, until the other button sets a
                // number again.
                wine.price = undefined
              }}
            >
              Lose the price
            </button>
            {!customElements.get(WINE_GLASS_TAG) && (
              <button
                type="button"
                class="site quiet"
                onClick={() => customElements.define(WINE_GLASS_TAG, WineGlass)}
              >
                Bring the glass
              </button>
            )}
          </p>
          <p role="status">{this.sips ? `Sips taken: ${this.sips}` : 'Nothing tasted yet.'}</p>
        </div>
      </article>
    )
  }
}

/** Throws an error on purpose if the wine has no price: the page should log it and keep the last price. */
function Price({ wine }: { wine: Wine }) {
  // Two decimals even for round or short numbers: 14.5 reads $14.50.
  return <p class="price">{`$${wine.price!.toFixed(2)}`}</p>
}

/**
 * The pages above read this constant inside render, which is fine because nothing is drawn before
 * mount at the end.
 */
const router = new Router({
  cellar: { url: '/cellar', view: () => <CellarPage /> },
  'cellar.wine': {
    url: '/wine',
    params: { wine: WINES[0] },
    view: ({ wine }: { wine: Wine }) => <WinePage wine={wine} />,
  },
})

router.start()
// The page must already contain a main element here; the exclamation mark only quiets the type
// check.
mount(() => <Outlet router={router} />, document.querySelector('main')!)
