// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { type ComponentChild, render } from 'preact'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { RecipePage } from '../app/phone/recipes/recipe-page'
import { orvix } from '../client/orvix'
import type { ContainerRecord } from '../client/records/container'
import { productOf } from '../client/records/product'
import { Container } from '../elements/catalogue/containers/container'
import { ProductItem } from '../elements/catalogue/product-item'
import { ClubPage } from '../elements/checkout/clubs/club-page'
import { EventCard } from '../elements/checkout/events/event-card'
import { EventPage } from '../events/event-page'
import { findTicketSeller } from '../events/find-ticket-seller'
import { NotificationCard } from '../notifications/notification-card'
import { ContainerView } from '../products/containers/container-view'
import { ProductRow } from '../products/product-row'
import { ProductView } from '../products/product-view'
import { StoreInfo } from '../stores/info/store-info'
import { MerchantCardFull } from '../stores/merchant-card-full'
import '../view/redraw'

// The script of the maps service can't be loaded in this test.
vi.mock('../events/event-map', () => ({ EventMap: () => null }))
// Vitest moves `vi.mock` calls above the imports, so the views imported above already get the
// empty maps.
vi.mock('../stores/info/single-store-map', () => ({ SingleStoreMap: () => null }))

let backend: Backend
beforeAll(async () => {
  backend = await startTestBackend()
})
afterAll(() => backend.close())

const doNothing = () => {}
const { merchants } = orvix()

/** A test case: how to load a record from the backend, and the view that shows it. */
function testCase<Data>(
  what: string,
  load: () => Promise<Data>,
  view: (data: Data) => ComponentChild,
) {
  // The call has already checked that `load` and `view` agree on `Data`. The cast then drops that
  // type, so that cases with different records fit into one table.
  return [what, load, view as (data: unknown) => ComponentChild] as const
}

// This table is built while Vitest collects the tests, before `beforeAll` has started the backend.
// That is why each case passes `load` as a function, to be called inside the test.
test.each([
  testCase(
    'a store',
    async () => (await merchants.getDetails(PROVIDENCE_ID)).data!.merchant,
    merchant => (
      <>
        <MerchantCardFull merchant={merchant} />
        <StoreInfo
          merchant={merchant}
          isMobile
          onMapClick={doNothing}
          onPhoneClick={doNothing}
          onEmailClick={doNothing}
        />
      </>
    ),
  ),
  testCase(
    'a bottle',
    async () => {
      const { data } = await merchants.search(PROVIDENCE_ID, { text: 'barolo' }).on()
      return productOf(data!.products![0]!)
    },
    product => (
      <>
        <ProductItem product={product} />
        <ProductRow product={product} />
        <ProductView product={product} showRatings />
      </>
    ),
  ),
  testCase(
    'an event',
    async () => (await merchants.getEvent(PROVIDENCE_ID, 'wharf-weekend')).data!.event,
    event => (
      <>
        <EventCard event={event} />
        <EventPage
          merchantId={findTicketSeller(event, [PROVIDENCE_ID], PROVIDENCE_ID)}
          event={event}
          isWide
        />
      </>
    ),
  ),
  testCase(
    'a club',
    async () => (await orvix().wineClubs.getWineClubs(PROVIDENCE_ID)).data![0]!,
    club => <ClubPage club={club} />,
  ),
  testCase(
    'a container',
    async (): Promise<ContainerRecord> => {
      const params = { title: 'Reds', show_title: true, image_url: '/red.jpg', width: 50 }
      // The same actions hang on the container and on its node, so both
      // `params.actions.0.params.text` and `nodes.0.actions.0.params.text` get emptied.
      const actions = [{ type: 'openProductSearch', params: { text: 'red' } }]
      return {
        type: 'tiles',
        params: { title: 'By colour', show_container_title: true, actions },
        nodes: [{ type: 'image', params, actions }],
      }
    },
    container => (
      <>
        <ContainerView container={container} />
        <Container container={container} />
      </>
    ),
  ),
  testCase(
    'a notification',
    async () => (await merchants.getMessages(PROVIDENCE_ID).on()).data!.messages![0]!,
    message => <NotificationCard notification={message} onActionsClick={doNothing} />,
  ),
  testCase(
    'a recipe',
    async () => (await orvix().getRecipes(PROVIDENCE_ID)).data![0]!,
    recipe => <RecipePage recipe={recipe} onOpenProduct={doNothing} />,
  ),
])(
  '%s is shown without errors if any single field of its record is empty',
  async (_, load, view) => {
    // Gathered over all rounds instead of failing at the first, so that one run can name several
    // fields. An exception that reaches the loop still ends the test at once.
    const failures: string[] = []
    const record = await load()
    for (const field of findOptionalFields(record)) {
      // Set anew in each round, so that a logged error is listed with the field that is empty at
      // that moment.
      vi.spyOn(console, 'error').mockImplementation(failure =>
        failures.push(`${field}: ${failure}`),
      )
      const parent = document.createElement('div')
      render(view(withEmpty(record, field)), parent)
      // Rendering null unmounts the view. Its clean-up code thus runs while the spy still names
      // this field, and the next round starts with new components.
      render(null, parent)
    }
    expect(failures).toEqual([])
  },
)

/**
 * Returns paths of fields, like "merchants.0.product_options". Ids and types are left out, because the backend
 * sends no record without them. Of a list, only the first entry is searched.
 */
function findOptionalFields(record: unknown, prefix = ''): string[] {
  // Ends the descent at texts, numbers, booleans and null, which have no fields of their own.
  if (typeof record !== 'object' || !record) return []
  return Object.entries(record).flatMap(([name, value]) => {
    // `Object.entries` gives the indexes of a list as strings, hence the comparison with '0'.
    if (Array.isArray(record) && name !== '0') return []
    const field = prefix + name
    const canBeEmpty = !Array.isArray(record) && !/id$/.test(name) && name !== 'type'
    // A group is emptied as a whole and then field by field: `{ params: { title: 'Reds' } }` gives
    // `params` and `params.title`. An entry of a list is only searched: `nodes.0` itself is left
    // out, but `nodes.0.params` is returned.
    return [...(canBeEmpty ? [field] : []), ...findOptionalFields(value, `${field}.`)]
  })
}

function withEmpty(record: unknown, field: string): unknown {
  // The copy keeps the loaded record whole, so that just one field is emptied per round.
  // `structuredClone` throws on functions, so a record must be plain data.
  const copy = structuredClone(record)
  const names = field.split('.')
  const last = names.pop()!
  // Walks to the object that has the last name. For `nodes.0.params` that is the first node, whose
  // `params` becomes null. For a single name like `params` there is nothing to walk, and the
  // holder is the copy itself. No name may contain a dot, since the path is split there.
  const holder = names.reduce((inner, name) => (inner as Record<string, unknown>)[name], copy)
  Object.assign(holder as object, { [last]: null })
  return copy
}
