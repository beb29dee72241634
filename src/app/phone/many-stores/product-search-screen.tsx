/*
 * Keeps the search text in one field, which the search box changes through `onQuery` and the
 * results read at each render, together with the ids of the app's stores. Leaving the screen is up
 * to the parent, through `onGoBack`.
 */
import { Component, createRef } from 'preact'
import { recoverFocus } from '../../../pieces/recover-focus'
import {
  MultiStoreProductSearchBox,
  MultiStoreProductSearchResults,
} from '../../../store-front/multi-store-search/multi-store-product-search'
import { multiStoreApp } from './multi-store-app-service'

/** A search for products in all stores of the app. A tapped product opens in its store. */
export class ProductSearchScreen extends Component<{ onGoBack(): void }> {
  private readonly header = createRef<HTMLElement>()
  private query = ''

  override componentDidMount() {
    // The input belongs to the search box component, so it is looked up inside the header once
    // everything is in the page. The shopper can then type at once.
    recoverFocus(this.header.current?.querySelector('input'))
  }

  render({ onGoBack }: { onGoBack(): void }) {
    return (
      <>
        <header ref={this.header} class="multistore-search pm-header-background">
          <button type="button" class="pm-icon-button" aria-label="Back" onClick={onGoBack}>
            <i class="fa fa-chevron-left" />
          </button>
          <MultiStoreProductSearchBox
            query={this.query}
            onQuery={text => {
              this.query = text
            }}
          />
        </header>
        <div class="pm-content multistore-finds">
          <h1 class="pm-unseen">Search for a product</h1>
          <MultiStoreProductSearchResults
            merchantIds={[...multiStoreApp().getStoreIds()]}
            query={this.query}
          />
        </div>
      </>
    )
  }
}
