// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { cartStore } from '../models/cart-store'
import { Router } from '../view/router'
import { BaseWidgetController } from './base-widget-controller'
import { showPage } from './show-page'

class StoreList extends BaseWidgetController<'MultiStorePickerListStores'> {}

class CurrentStore extends BaseWidgetController<'MultiStorePickerCurrentStore'> {
  /**
   * The hash in the test begins with this prefix, so this class is chosen although `StoreList`
   * comes first in the table.
   */
  static readonly routePrefix = '/widget/current/'
  /** This call throws an error if `showPage` creates the controller before the page has its cart. */
  private readonly cart = cartStore()

  override readonly router = new Router({
    widget: {
      url: '/widget/current/:store',
      view: ({ store }: { store: string }) =>
        `${this.cart.productsInCart().length} bottles from ${store}`,
    },
  })
}

test('a widget without a frame changes nothing else on the merchant’s page', async () => {
  document.body.innerHTML = '<h1>Our cellars</h1><section id="picker"></section>'
  const [, element] = document.body.children as unknown as [Element, HTMLElement]
  // The part after `&` isn't the store's: the view must show only `7`, and the whole hash must
  // still be there at the end.
  location.hash = '#/widget/current/7&EventsLocationHash=5'
  showPage(
    {
      picker: { MultiStorePickerListStores: StoreList, MultiStorePickerCurrentStore: CurrentStore },
    },
    element,
  )
  // The view may appear only after `showPage` has returned, so the test waits for it. The new cart
  // is empty, which gives the 0.
  await vi.waitFor(() => expect(element.firstElementChild?.textContent).toBe('0 bottles from 7'))
  // This takes away everything that was added inside the element. Whatever remains besides the
  // heading was put elsewhere on the page.
  element.remove()
  expect(document.body.innerHTML).toBe('<h1>Our cellars</h1>')
  expect(document.head.innerHTML).toBe('')
  expect(location.hash).toBe('#/widget/current/7&EventsLocationHash=5')
})
