/*
 * Assembles one list of store messages from hand-written news, deliberately faulty records and one
 * generated message for each wine. Ages stand in for dates, so the list never goes stale. The
 * final sort puts small ages first and counts a missing age as 0, which places the undated message
 * at the top. The list is built once, when the module loads, and its importers share the same
 * array.
 */
import type { MerchantMessageRecord } from '../../../src/client/records/merchant'
import { PROVIDENCE_ID } from './stores'
import { wines } from './wines'

/** A message from a store to its customers. Without `ageInDays` the message has no date. */
type Message = Omit<MerchantMessageRecord, 'start_date'> & { ageInDays?: number }

/**
 * Made to be spread into a message, which then gets an `actions` list with exactly one button.
 * Without `params` the button still carries an empty object, while messages that skip this helper
 * have no `actions` at all.
 */
const buttonFields = (title: string, callback: string, params = {}) => ({
  actions: [{ title, callback, params }],
})

/**
 * Ages may collide with those of the wine messages, which run 2, 9, 16 and so on. The sort is
 * stable, so at 9 days the Cava message stays ahead of the second wine's, because news is spread
 * in first.
 */
const news: Message[] = [
  {
    ageInDays: 1,
    active: true,
    title: 'Harvest week is here',
    body: 'Ten percent off everything from a family vineyard until Sunday.',
    image_url: '/pictures/banner/harvest.svg',
    ...buttonFields('Use Coupon', 'push.useCoupon', { coupon_name: 'HARVEST10' }),
  },
  {
    ageInDays: 4,
    active: true,
    title: 'Fresh cans from the bay',
    body: 'Gullhouse delivered this morning. The hazy one never lasts the weekend.',
    ...buttonFields('Open Product', 'push.openProduct', { id: 'gullhouse-hazy-ipa' }),
  },
  {
    ageInDays: 6,
    active: true,
    title: 'Loire by the glass',
    body: 'Six wines from the cool end of France. A few seats are left.',
    image_url: '/pictures/event/loire.svg',
    ...buttonFields('See the event', 'push.event_page', {
      event_id: 'loire-tasting',
      merchant_id: PROVIDENCE_ID,
    }),
  },
  {
    ageInDays: 9,
    active: true,
    title: 'Bubbles for no reason',
    body: 'From a Tuesday Cava to a proper Champagne.',
    ...buttonFields('View Products', 'push.openProductsQuery', {
      title: 'Sparkling',
      query_params: { basic_category: ['sparkling'] },
    }),
  },
  {
    ageInDays: 30,
    active: false,
    title: 'New hours on weekends',
    body: 'Fridays and Saturdays we now stay until eleven.',
  },
  {
    ageInDays: 75,
    active: false,
    title: 'Thank you for ten thousand orders',
    body: 'The next round of tasting cups is on us. Come by.',
    image_url: '/pictures/banner/bubbles.svg',
  },
]

/** Messages with missing fields, unsafe HTML or buttons that do nothing. */
const faultyMessages: Message[] = [
  {
    active: true,
    title: 'We are hiring',
    ...buttonFields('Apply', 'push.openURL', { url: 'javascript:alert(1)' }),
  },
  {
    ageInDays: 12,
    active: true,
    title: 'Less <b>bold</b>, more <script>alert(1)</script>',
    body: 'A &amp; B <img src="none.png" onerror="alert(2)">',
    image_url: '/pictures/banner/none.svg',
    ...buttonFields('Dance', 'push.dance'),
  },
  {
    ageInDays: 13,
    active: true,
    body: 'A button that goes nowhere.',
    ...buttonFields('Where?', 'nowhere'),
  },
]

/** A message for each wine: together they are too many for one page. */
const bottleOfTheWeekMessages = wines.map(
  ({ id, name, description }, week): Message => ({
    ageInDays: 2 + 7 * week,
    active: week === 0,
    title: `Bottle of the week: ${name}`,
    body: description,
    ...buttonFields('Open Product', 'push.open_product', { id }),
  }),
)

/** All messages, the newest first. */
export const messages = [...news, ...faultyMessages, ...bottleOfTheWeekMessages].sort(
  (a, b) => (a.ageInDays ?? 0) - (b.ageInDays ?? 0),
)
