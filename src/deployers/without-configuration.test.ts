// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { Containers } from './containers'
import { CorporateOrders } from './corporate-orders'
import { Events } from './events'
import { GiftCards } from './gift-cards'
import { ProductLocator } from './product-locator'

// Each row names a class, the setting that it needs, and a function that creates it without a
// configuration. `ProductLocator` takes two elements, so it gets the same one twice.
test.each([
  ['GiftCards', 'merchantId', (element, none) => new GiftCards(element, none)],
  ['Events', 'merchantId', (element, none) => new Events(element, none)],
  ['CorporateOrders', 'merchantId', (element, none) => new CorporateOrders(element, none)],
  ['Containers', 'containerId', (element, none) => new Containers(element, none)],
  ['ProductLocator', 'productId', (element, none) => new ProductLocator(element, element, none)],
] as [string, string, (element: HTMLElement, none: never) => { _deploy(): void }][])(
  'without a configuration, %s says in the console that it needs a %s',
  async (name, key, create) => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => {})
    // Neither the constructor nor `_deploy` may throw on null.
    create(document.body, null as never)._deploy()
    // The message may come late, so the test waits. All logged arguments are joined into one text,
    // which must contain, for example, `Events needs "merchantId"`.
    await vi.waitFor(() => expect(log.mock.calls.join()).toContain(`${name} needs "${key}"`))
  },
)
