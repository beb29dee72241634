import { tabStorage } from '../../tools/browser-storage'

/*
 * A shopper can come back to the page on which they have paid, and phones close pages and load them again. Then the page
 * shows the confirmation again: a new form would look as if the order had failed, and the shopper might pay twice.
 */

interface ConfirmedOrder {
  itemId: string
  customerId: string
  orderNumber: string
}

const getStorageKey = () => `pellmora-order ${location.href}`

/** The order that this page has confirmed before it was loaded again. */
let orderBeforeLoad = findOrderBeforeLoad()

function findOrderBeforeLoad(): Partial<ConfirmedOrder> {
  const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  // A shopper who has followed a link to this page wants to buy the same thing again.
  const isNewVisit = !navigation || navigation.type === 'navigate'
  return isNewVisit ? {} : tabStorage.fetchRecord<ConfirmedOrder>(getStorageKey())
}

export function keepConfirmedOrder(order: ConfirmedOrder) {
  // If the page's address doesn't name the item, the page doesn't show the same checkout when it loads again.
  if (location.href.includes(order.itemId)) tabStorage.store(getStorageKey(), JSON.stringify(order))
}

/** Only the page's first checkout gets the order: a shopper who opens another one wants to buy again. */
export function takeOrderBeforeLoad(itemId?: string): Partial<ConfirmedOrder> {
  const order = orderBeforeLoad
  orderBeforeLoad = {}
  return order.itemId === itemId ? order : {}
}
