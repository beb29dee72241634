import { findPlaces } from '../../maps/gazetteer'
import { areaAround, type Point } from './places'
import { createAddress, createDefaultStores, type Store, sameHoursEveryDay } from './stores'

/** The positions of two towns that the simulated map doesn't contain. */
const positionOfWesterly: Point = [-71.8273, 41.3776]
const positionOfWarwick: Point = [-71.4089, 41.7499]

const SHOP_TYPE = 'Beer, Wine, and Liquor Stores'
const BAR_TYPE = 'Drinking Places (Alcoholic Beverages)'
const RESTAURANT_TYPE = 'Restaurants and Other Eating Places'

interface StoreEntry {
  name: string
  street: string
  city: string
  zipcode: string
  /** Only needed for a store in a town that the simulated map doesn't contain. */
  position?: Point
  type?: string
  /** The opening hours of every day. */
  hours?: [opening: string, closing: string]
  offerTypes?: ('pickup' | 'delivery' | 'shipping')[]
  /** This category's picture is shown in place of a photograph of the store. */
  pictureOfCategory?: string
  sellsOnline?: boolean
  onboarding_state?: string
}

const OPEN_IN_DAYTIME: StoreEntry['hours'] = ['09:00', '21:00']
const OPEN_IN_EVENING: StoreEntry['hours'] = ['17:00', '02:00']

/**
 * New stores belong at the end of this list, because a store's id depends on its place in the list. Some
 * stores lack data, as some records of the real backend do.
 */
const storeEntries: StoreEntry[] = [
  {
    name: 'Tarrow & Finch Westerly',
    street: '7 Mast Street',
    city: 'Westerly',
    zipcode: '02891',
    position: positionOfWesterly,
    hours: OPEN_IN_DAYTIME,
    offerTypes: ['pickup', 'shipping'],
    pictureOfCategory: 'spirits',
  },
  {
    name: 'Tarrow & Finch Warwick',
    street: '80 Post Road',
    city: 'Warwick',
    zipcode: '02888',
    position: positionOfWarwick,
    hours: OPEN_IN_DAYTIME,
    offerTypes: ['pickup'],
    onboarding_state: 'onboarding',
  },
  {
    name: 'Lantern Street Bottles',
    street: '41 Lantern Street',
    city: 'Newport',
    zipcode: '02840',
    hours: ['14:00', '22:00'],
    offerTypes: ['pickup', 'delivery'],
    pictureOfCategory: 'reds',
  },
  {
    name: 'The Gilded Oar',
    street: '9 Harbour Road',
    city: 'Providence',
    zipcode: '02903',
    type: BAR_TYPE,
    hours: OPEN_IN_EVENING,
    offerTypes: ['pickup'],
    pictureOfCategory: 'bubbles',
  },
  {
    name: 'Marrowby Wine Room',
    street: '200 Orchard Avenue',
    city: 'Providence',
    zipcode: '02906',
    hours: ['00:00', '23:59'],
    offerTypes: ['pickup', 'delivery', 'shipping'],
    pictureOfCategory: 'whites',
  },
  // Two stores at the same address.
  {
    name: 'Cask & Compass',
    street: '60 Main Street',
    city: 'Providence',
    zipcode: '02903',
    hours: OPEN_IN_DAYTIME,
    offerTypes: ['pickup'],
    pictureOfCategory: 'beer',
  },
  {
    name: 'The Compass Kitchen',
    street: '60 Main Street',
    city: 'Providence',
    zipcode: '02903',
    type: RESTAURANT_TYPE,
    hours: OPEN_IN_EVENING,
    sellsOnline: false,
  },
  // A store without opening hours or a picture.
  {
    name: 'Hope Street Spirits',
    street: '150 Hope Street',
    city: 'Providence',
    zipcode: '02906',
    offerTypes: ['pickup', 'delivery'],
  },
  // An online store without an address.
  {
    name: 'Bottle Post',
    street: '',
    city: '',
    zipcode: '',
    hours: OPEN_IN_DAYTIME,
    offerTypes: ['shipping'],
    pictureOfCategory: 'value',
  },
  {
    name: 'Elm Street Package Store',
    street: '190 Elm Street',
    city: 'Providence',
    zipcode: '02903',
    hours: OPEN_IN_DAYTIME,
    sellsOnline: false,
  },
  {
    name: 'Mill & Market',
    street: '30 Market Street',
    city: 'Providence',
    zipcode: '02904',
    type: BAR_TYPE,
    hours: OPEN_IN_EVENING,
    sellsOnline: false,
  },
  {
    name: 'Fifth Avenue Cellars',
    street: '100 Fifth Avenue',
    city: 'New York',
    zipcode: '10001',
    hours: OPEN_IN_DAYTIME,
    offerTypes: ['pickup', 'shipping'],
    pictureOfCategory: 'staff',
  },
]

/** The last digits of the first store's id. The next store's id is higher by one. */
const FIRST_ID_ENDING = 803

/** The stores that only some sites show. All sites show the default stores. */
export const createExtraStores = () => storeEntries.map(createStoreFromEntry)

function createStoreFromEntry(entry: StoreEntry, position: number): Store {
  const { name, street, city, zipcode, hours, offerTypes = [], pictureOfCategory, ...own } = entry
  const [providence] = createDefaultStores() as [Store]
  const place = own.position ?? findPosition([street, city].join(', '))
  const domain = `${name.toLowerCase().replaceAll(/\W+/g, '')}.example`
  const week = hours ? sameHoursEveryDay(...hours) : ({} as Store['business_hours'])
  const fullAddress = createAddress(street, city, zipcode, place, city === 'New York' ? 'NY' : 'RI')
  return {
    ...providence,
    id: `64b0c7d1e2f3a4b5c6d7e${FIRST_ID_ENDING + position}`,
    name,
    address: city ? fullAddress : { ...fullAddress, state: '', country_code: '', full_address: '' },
    phone_number: `(401) 555-01${30 + position}`,
    email: `hello@${domain}`,
    display_email: `hello@${domain}`,
    website: `https://${domain}`,
    business_hours: week,
    delivery_hours: offerTypes.includes('delivery') ? week : ({} as Store['delivery_hours']),
    pickup: offerTypes.includes('pickup'),
    delivery: offerTypes.includes('delivery'),
    shipping: offerTypes.includes('shipping'),
    delivery_areas: {
      areas: offerTypes.includes('delivery')
        ? [
            {
              ...providence.delivery_areas.areas[0]!,
              coordinates: [areaAround(place, [3, 3, 3, 3])],
            },
          ]
        : [],
    },
    app_message: '',
    app_notification: undefined,
    wine_club: { enabled: false, name: '', information: '', image: '' },
    app_info: {
      unified_link: '',
      feature_path: pictureOfCategory ? `/pictures/shelf/${pictureOfCategory}.svg` : '',
    },
    merchant_type: own.type ?? SHOP_TYPE,
    integrated: own.sellsOnline ?? true,
    onboarding_state: own.onboarding_state ?? 'active',
  }
}

/** The position of an address, or an empty list if the simulated map doesn't contain it. */
function findPosition(text: string): Point {
  const [found] = findPlaces(text)
  if (!found) return [] as unknown as Point
  const { location } = found.geometry
  return [location.lng(), location.lat()]
}
