/*
 * Tests the backend over HTTP, as a browser would use it. A new backend with a fixed clock starts
 * before each test, so stock, shoppers and faults never carry over. Requests go through a sender
 * that keeps its own cookies, which makes one sender one shopper's browser; tests that need a
 * signed-in shopper therefore sign up first with the same sender. Besides the answers, some tests
 * look directly into `backend.database` or `backend.requests`.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { API_ERROR, type ApiResult } from '../../src/client/api-result'
import { backendOperations } from '../../src/client/operations'
import { Backend } from './backend'
import { NEWPORT_ID, PROVIDENCE_ID } from './shop/stores'

let backend: Backend

beforeEach(async () => {
  // Months count from zero, so this is a day in March. The delivery time that is refused as past
  // lies on the day before, so the two must change together.
  backend = new Backend({ now: () => new Date(2024, 2, 7, 14, 30) })
  await backend.listen()
})
afterEach(() => backend.close())

/** Returns a function that sends requests as one browser does, with the cookies it received. */
function createRequestSender() {
  // `fetch` keeps no cookies here, so the sender does. They change only when an answer arrives: a
  // request sent before that still goes out with the older ones.
  const cookies = new Map<string, string>()
  return async (method: string, path: string, fields = '') => {
    // The fields go into the address of a GET request and into the body of others. They are sent
    // as written, so a value must not contain "&".
    const query = method === 'GET' && fields ? `?${fields}` : ''
    const response = await fetch(`${backend.origin}/api/v1/${path}${query}`, {
      method,
      headers: {
        Cookie: [...cookies].map(([name, value]) => `${name}=${value}`).join('; '),
        'Content-Type': 'application/x-www-form-urlencoded',
      },
      body: method === 'GET' ? undefined : fields,
    })
    for (const cookie of response.headers.getSetCookie()) {
      // Takes the name and the value up to the first semicolon. An age of zero is how a server
      // deletes a cookie, so it must leave the map instead of being stored empty.
      const [, name, value] = /^(\w+)=([^;]*)/.exec(cookie)!
      if (cookie.includes('Max-Age=0')) cookies.delete(name!)
      else cookies.set(name!, value!)
    }
    // biome-ignore lint/suspicious/noExplicitAny: each test reads other fields of the answers
    return (await response.json()) as ApiResult<any>
  }
}

/**
 * The gift card test expects this e-mail address on a card that names no other.
 */
const signUpFields = [
  'email=ada@example.com&name=Ada&phone_number=4015550100',
  'password=correct horse&password_confirmation=correct horse',
].join('&')

const homeAddressFields =
  'customer[address][street_address]=1 Elm St&customer[address][city]=Providence&customer[address][state]=RI&customer[address][zipcode]=02903'

/**
 * Builds an order for one product at its current price. `more` comes last on purpose: tests repeat
 * a field there to replace its value, such as another `zipcode` for the one in
 * `homeAddressFields`.
 */
function orderFields(quantity: number, more = '') {
  const line = 'order[products][0][product]'
  return [
    'order[offer_type]=delivery&order[tip]=5&order[add_delivery_fee]=true',
    `${line}[product_id]=vellorotta-barbera`,
    `${line}[option_id]=vellorotta-barbera-750ml-pvd`,
    `${line}[price]=18.99&${line}[quantity]=${quantity}`,
    homeAddressFields,
    more,
  ].join('&')
}

test('a shopper gets from the sign-up to the order history', async () => {
  const send = createRequestSender()
  const { customer_user: ada } = (await send('POST', 'users/customer/sign_up.json', signUpFields))
    .data
  const line =
    'cart_content[0][product_id]=vellorotta-barbera&cart_content[0][option_id]=vellorotta-barbera-750ml-pvd&cart_content[0][quantity]=6'
  await send('POST', `cart/customer/${PROVIDENCE_ID}.json`, line)

  // Reads the cart with a new request, which shows that the backend has kept it for this shopper.
  const nextVisit = await send('GET', `cart/customer/${PROVIDENCE_ID}.json`)
  expect(nextVisit.data.cart.items).toMatchObject([
    { product: { name: "Cascina Vellorotta Barbera d'Alba" }, quantity: 6 },
  ])

  // Six bottles at 18.99 less ten percent, seven percent tax, a tip of 5, and free delivery.
  const totals = await send('GET', 'transactions/get_total.json', orderFields(6))
  // In cents the steps are: 6 × 18.99 = 113.94, less 11.39 is 102.55, and seven percent of that is
  // 7.18. With the tip this makes 102.55 + 7.18 + 5 = 114.73.
  expect(totals.data).toMatchObject({
    discount: 11.39,
    discounted_subtotal_amount: 102.55,
    tax: 7.18,
    delivery_fee: { amount: 0 },
  })
  expect(totals.data.price_descriptors.at(-1)).toEqual({
    key: 'total_amount',
    title: 'Total',
    value: '$114.73',
  })

  // The order must name the signed-in shopper, as an order with another `customer_id` is refused.
  const placement = orderFields(6, `customer_id=${ada.id}&customer[payment_method][nonce]=visa`)
  const placed = await send('POST', 'transactions.json', placement)
  expect(placed.data.order.total_amount).toBe(114.73)
  const history = await send('GET', `users/customer/merchant/${PROVIDENCE_ID}/order_history.json`)
  expect(history.data).toMatchObject([
    { type: 'delivery', single_product_orders: [{ quantity: 6 }] },
  ])
  // The stock was 48, and the order took 6. Asking for the totals took none, or fewer than 42
  // would be left.
  expect(
    backend.database.getOption('vellorotta-barbera', 'vellorotta-barbera-750ml-pvd').stock,
  ).toBe(42)
  const emptied = await send('GET', `cart/customer/${PROVIDENCE_ID}.json`)
  expect(emptied.data.cart.items).toEqual([])
})

// Nobody signs up here, so these refusals concern the order itself. 49 bottles are one more than
// the stock of 48.
test.each([
  ['more bottles than are in stock', orderFields(49), API_ERROR.invalidTransaction],
  ['a bad promo code', orderFields(1, 'order[coupon]=NOPE'), API_ERROR.invalidParameter],
  [
    'a promo code that needs a larger order',
    orderFields(1, 'order[coupon]=tenoff100'),
    API_ERROR.couponMinimumNotReached,
  ],
  [
    'an address outside the delivery areas',
    orderFields(3, 'customer[address][zipcode]=10001'),
    API_ERROR.noDelivery,
  ],
  [
    'a delivery time in the past',
    orderFields(3, 'order[delivery_window][start]=2024-03-06T12:00:00'),
    API_ERROR.noDeliveryAttThisTime,
  ],
])('totals are refused for %s', async (_, order, result) => {
  const answer = await createRequestSender()('GET', 'transactions/get_total.json', order)
  expect(answer.result).toBe(result)
  expect(answer.description).not.toBe('')
})

// Each change is added to an order that would otherwise be accepted. It either adds a field or
// replaces one, as `customer_id=someone` does with Ada's id.
test.each([
  [
    'below the minimum of a distant delivery area',
    'customer[address][zipcode]=02888',
    API_ERROR.deliveryMinimumNotReached,
  ],
  ['at an outdated price', 'order[products][0][product][price]=15', API_ERROR.invalidTransaction],
  ['in the name of another shopper', 'customer_id=someone', API_ERROR.authorizationError],
  ['with a declined card', 'customer[payment_method][nonce]=declined', API_ERROR.braintreeError],
])('an order %s is refused', async (_, change, result) => {
  const send = createRequestSender()
  const { customer_user: ada } = (await send('POST', 'users/customer/sign_up.json', signUpFields))
    .data
  const order = orderFields(
    1,
    `customer_id=${ada.id}&customer[payment_method][nonce]=visa&${change}`,
  )
  expect((await send('POST', 'transactions.json', order)).result).toBe(result)
  // A refused order must leave the stock as it was, even if it failed only because of the card.
  expect(
    backend.database.getOption('vellorotta-barbera', 'vellorotta-barbera-750ml-pvd').stock,
  ).toBe(48)
})

test('only a paid gift card gets a code that can be redeemed', async () => {
  const send = createRequestSender()
  await send('POST', 'users/customer/sign_up.json', signUpFields)
  const order = `payment_receiver=${PROVIDENCE_ID}_merchant&order_items[0][item_type]=gift_card&order_items[0][item_id]=gift-100&order_items[0][item_metadata][to]=Ben`
  // Stores a card first and then pays with its token. The first card can be stored without trouble
  // and is declined only at the payment.
  const pay = async (nonce: string) => {
    const stored = await send('POST', 'users/customer/credit_card.json', `nonce=${nonce}`)
    const { token } = stored.data.new_card
    return send('POST', 'payments/customers/orders', `${order}&payment_method_id=${token}`)
  }
  expect((await pay('visa-0341-12-2041')).result).toBe(API_ERROR.braintreeSettlementDeclined)
  expect((await pay('visa-4242-12-2041')).result).toBe(0)
  // New orders are put at the front of this list, so the first one is the order just paid. It
  // names Ben but no e-mail address, so the buyer's is used.
  const gift = backend.database.customers[0]!.ticketAndGiftCardOrders[0]?.gift
  expect(gift).toMatchObject({ recipientName: 'Ben', email: 'ada@example.com' })
  const code = `merchant_id=${PROVIDENCE_ID}&gift_code=${gift?.code}`
  // The code exists only since the paid order: `placeOrder` charges the card before it stores any
  // code.
  expect((await send('POST', 'gifts/gift_cards/redeem.json', code)).data).toContain('$110.00')
})

test('only delivery addresses have a position on the map', async () => {
  const send = createRequestSender()
  await send('POST', 'users/customer/sign_up.json', signUpFields)
  const address = 'address[street_address]=1 Elm St&address[zipcode]=02903'
  const picked = `${address}&address[location][lat]=41.82&address[location][lng]=-71.41`
  const { new_address: home } = (await send('POST', 'users/customer/address.json', picked)).data
  expect(home).toMatchObject({ default: true, location: { lat: 41.82, lng: -71.41 } })
  // Only the zip code changes, yet the latitude must change from 41.82 too. Otherwise the address
  // would keep the position of the old place.
  const moved = await send('POST', `users/customer/address/${home.id}.json`, 'zipcode=02840')
  expect(moved.data.addresses[0].location.lat).toBe(41.4901)

  const { new_address: office } = (
    await send('POST', 'users/customer/billing_address.json', picked)
  ).data
  // The same fields were sent as for the delivery address, including a location, which a billing
  // address must not keep.
  expect(office).not.toHaveProperty('location')
})

test('a test can simulate faults of the backend, and end them', async () => {
  const send = createRequestSender()
  const search = () =>
    send('GET', 'products/search.json', `new_style=true&merchant_id=${NEWPORT_ID}`)
  backend.faults.refuse('merchants.search', { result: 1, description: 'Not today.' })
  expect(await search()).toEqual({ result: 1, description: 'Not today.' })
  // The answer is now no JSON, so reading it in `send` rejects. One `heal` is enough afterwards to
  // make the search work again.
  backend.faults.break('merchants.search', 'no JSON')
  await expect(search()).rejects.toThrow()
  backend.faults.heal('merchants.search')
  expect((await search()).data.products).toHaveLength(20)

  // With "dropped" the backend still performs the operation and cuts the connection only
  // afterwards. The client sees a failure although the shopper now exists, as after a real loss of
  // connection.
  backend.faults.break('signUp', 'dropped')
  await expect(send('POST', 'users/customer/sign_up.json', signUpFields)).rejects.toThrow()
  expect(backend.database.customers).toHaveLength(1)
})

test('a test can delay answers and send them in any order', async () => {
  const send = createRequestSender()
  const suggestions = backend.faults.holdAnswers('products.searchAutocomplete')
  const answered: string[] = []
  // Notes a term only when its answer arrives, so `answered` shows the order of the answers, not
  // of the requests.
  const type = (term: string) =>
    send('GET', 'products/search_autocomplete.json', `term=${term}`).then(answer =>
      answered.push(answer.data.input),
    )
  const first = type('ri')
  // Without this wait the second request could arrive first, and the numbers given to
  // `answerRequest` would mean other requests.
  await suggestions.waitForRequests(1)
  const second = type('rio')
  await suggestions.waitForRequests(2)
  suggestions.answerRequest(2)
  // The second answer must have arrived before the first is released, or their order would be left
  // to chance.
  await second
  suggestions.answerRequest(1)
  await first
  expect(answered).toEqual(['rio', 'ri'])
  // The backend records requests as they arrive, so this list keeps the order of typing.
  expect(backend.requests.map(request => request.parameters.term)).toEqual(['ri', 'rio'])
})

test('a late answer to an earlier request does not sign the shopper out', async () => {
  // Both the check and the sign-up leave without cookies, as no answer has arrived by then. The
  // answer to the check brings its own cookies after those of the sign-up, and the shopper must
  // still be signed in.
  const held = backend.faults.holdAnswers('check')
  const send = createRequestSender()
  const first = send('GET', 'check.json')
  await held.waitForRequests()
  await send('POST', 'users/customer/sign_up.json', signUpFields)
  held.answerRequest(1)
  await first
  expect((await send('GET', 'users/customer/current.json')).result).toBe(0)
  await send('POST', 'users/customer/logout.json')
  // The different result after the logout proves that the 0 above really meant a signed-in
  // shopper.
  expect((await send('GET', 'users/customer/current.json')).result).toBe(2)
})

test('every operation of the client has an answer', async () => {
  const send = createRequestSender()
  await send('POST', 'users/customer/sign_up.json', signUpFields)
  // Fills the placeholders in the paths. Others become "none", which may lead to a refusal, but a
  // refusal is an answer too.
  const values: Record<string, string> = {
    merchant_id: PROVIDENCE_ID,
    product_id: 'vellorotta-barbera',
    event_id: 'friday-pour',
    club_id: 'everyday-four',
    type: 'web',
  }
  // Walks through the nested table: an entry whose `path` is a text is an operation, and anything
  // else is a group to search in turn.
  const paths = (table: object): [string, string][] =>
    Object.values(table).flatMap(entry =>
      typeof entry.path === 'string' ? [[entry.method, entry.path] as const] : paths(entry),
    ) as [string, string][]
  for (const [method, path] of paths(backendOperations)) {
    const filled = path.replace(/\{(\w+)\}/g, (_, name) => values[name] ?? 'none')
    const fields = `merchant_id=${PROVIDENCE_ID}&order[offer_type]=pick_up`
    // A question mark in the path is removed because `send` adds its own. If an operation has no
    // address or its handler fails, the backend replies without JSON, so `send` rejects and the
    // test fails.
    const answer = await send(method, filled.replace('?', ''), fields)
    expect(answer, path).toHaveProperty('result')
  }
})

test.each([
  [
    'api_key=tarrow-finch&entities_params[text]=finch',
    ['Tarrow & Finch Providence', 'Tarrow & Finch Newport'],
  ],
  [
    'api_key=cascina-vellorotta&entities_params[merchant_type][]=Drinking Places (Alcoholic Beverages)',
    ['The Gilded Oar', 'Mill & Market'],
  ],
  [
    'api_key=cascina-vellorotta&entities_params[text]=main street&entities_params[integrated]=true',
    ['Cask & Compass'],
  ],
])('a store search returns the matching stores of the site: %s', async (query, names) => {
  // `api_key` selects the site whose stores are searched. Stores without a product that has this
  // tag are left out, even if their name or address matches.
  const asked = `merchant_fields[]=name&products_params[tags][]=under $20&${query}`
  const { data } = await createRequestSender()('GET', 'supply_chain/merchants.json', asked)
  // This compares the order as well: the search filters the stores but does not sort them.
  expect(data.map(({ entity }: { entity: { name: string } }) => entity.name)).toEqual(names)
})
