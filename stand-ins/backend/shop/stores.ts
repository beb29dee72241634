/*
 * Defines the two default stores, with the ids, address and hours helpers that other store data
 * builds on. `createDefaultStores` makes a new list on each call, and the `Store` type is derived
 * from its result. Providence has to stay first: the extra stores take the first element as their
 * template and overwrite only some of its fields. Both stores combine the shared tip settings with
 * addresses and delivery polygons computed from one position each, so these always agree.
 */
import { areaAround, type Point } from './places'

/** Ids have 24 characters: the shop ignores a link whose store id has another length. */
export const PROVIDENCE_ID = '64b0c7d1e2f3a4b5c6d7e801'
/**
 * The extra stores continue the count from 803, so a further default store can't simply take the
 * next number. Products also give this id its own option suffix, "npt".
 */
export const NEWPORT_ID = '64b0c7d1e2f3a4b5c6d7e802'

/**
 * Longitude comes first. The address and both delivery areas use this point, so they move
 * together. Each list of eight distances runs clockwise from north in steps of 45 degrees: the
 * near area's first corner is 2.6 miles north, at latitude 41.824 + 2.6 / 69 = 41.86168.
 */
const providencePosition: Point = [-71.4128, 41.824]
/**
 * The same point that the zip code table in places.ts has for 02840.
 */
const newportPosition: Point = [-71.3128, 41.4901]

/**
 * Each day gets its own object, so a caller can replace or change one day without touching the
 * others, as Providence does for its weekend. The two times aren't compared: a bar's 17:00 to
 * 02:00 passes through unchanged.
 */
export const sameHoursEveryDay = (opening: string, closing: string) => ({
  mon: { opening, closing },
  tue: { opening, closing },
  wed: { opening, closing },
  thu: { opening, closing },
  fri: { opening, closing },
  sat: { opening, closing },
  sun: { opening, closing },
})

/**
 * Providence holds this very object, so a change to its `tip_config` would show up in later calls
 * too. Newport spreads it into a copy and overrides the levels and the pickup tip. `as const`
 * keeps the type "cash" from widening to string.
 */
const tipSettings = {
  tip_levels: [10, 15, 20],
  allow_custom_tip: true,
  allow_cash_tip: true,
  allow_delivery_tip: true,
  allow_pickup_tip: false,
  default_delivery_tip: 15,
  default_pickup_tip: 'cash' as const,
}

/**
 * The position is written twice, as a longitude-first pair and as named fields, and both come from
 * the same argument. Empty strings aren't treated specially: without street, city and zip code the
 * full address would be ", , RI ", which is why the extra stores blank it for a store without a
 * city.
 */
export const createAddress = (
  street: string,
  city: string,
  zipcode: string,
  [lng, lat]: Point,
  state = 'RI',
) => ({
  street_address: street,
  city,
  state,
  zipcode,
  country_code: 'US',
  full_address: `${street}, ${city}, ${state} ${zipcode}`,
  location: { coordinates: [lng, lat] as Point },
  address_properties: { lat, lng },
})

/** The stores in Providence and Newport. Every merchant's site in this backend has both. */
export const createDefaultStores = () => [
  {
    id: PROVIDENCE_ID,
    name: 'Tarrow & Finch Providence',
    address: createAddress('118 Wickenmoor Street', 'Providence', '02903', providencePosition),
    phone_number: '(401) 555-0118',
    email: 'providence@tarrowfinch.example',
    display_email: 'hello@tarrowfinch.example',
    website: 'https://tarrowfinch.example',
    business_hours: {
      ...sameHoursEveryDay('10:00', '21:00'),
      fri: { opening: '10:00', closing: '23:00' },
      sat: { opening: '10:00', closing: '23:00' },
      sun: { opening: '12:00', closing: '18:00' },
    },
    // The store delivers at any hour, so that an immediate order can always be tried.
    delivery_hours: sameHoursEveryDay('00:00', '23:59'),
    pickup: true,
    delivery: true,
    shipping: true,
    delivery_areas: {
      areas: [
        {
          id: 'providence-near',
          coordinates: [areaAround(providencePosition, [2.6, 2.9, 2.4, 2.2, 2.7, 3, 2.8, 2.5])],
          delivery_fee_type: 'flat_fee',
          base_fee: 0,
          delivery_fee: 5.99,
          force_delivery_fee: false,
          // Delivery is free for orders of 50 dollars or more.
          minimum_delivery: 50,
        },
        {
          id: 'providence-far',
          coordinates: [areaAround(providencePosition, [5.8, 5.2, 4.6, 5.1, 6.2, 6, 5.4, 5.6])],
          delivery_fee_type: 'pay_per_mile',
          base_fee: 4,
          delivery_fee: 9.99,
          // Shoppers pay for delivery whatever the amount of the order is.
          force_delivery_fee: true,
          minimum_delivery: 150,
        },
      ],
    },
    tip_config: tipSettings,
    allow_store_credit_use: true,
    user_defined_store_credit: true,
    minimum_store_credit_amount: 5,
    store_credit_points_mode: false,
    allow_future_orders: true,
    personalized_merchant_message:
      '<p>Thank you for shopping with us. Please have your ID ready when we meet.</p>',
    app_message: btoa('Family-run since 1987. Ask us anything about wine.'),
    app_notification: {
      id: 'harvest-week',
      title: 'Harvest week',
      body: 'Ten percent off every bottle from a family vineyard until Sunday.',
      disclaimer: 'One code an order.',
      image_url: '/pictures/banner/harvest.svg',
      actions: [
        { title: 'Use it now', callback: 'push.useCoupon', params: { coupon_name: 'HARVEST10' } },
      ],
    },
    referral_program: {
      enabled: true,
      amount: 10,
      title: 'Give $10, get $10',
      message: 'Your friend saves $10 on a first order, and so do you on your next one.',
    },
    wine_club: {
      enabled: true,
      name: 'The Cellar Table',
      information: '<p>Bottles we would open ourselves, every month.</p>',
      image: '/pictures/banner/club.svg',
    },
    app_info: {
      unified_link: 'https://app.tarrowfinch.example/providence',
      feature_path: '/pictures/storefront/providence.svg',
    },
    assets: { campaign_logo_on_light_background: { img: '/pictures/logo/providence.svg' } },
    merchant_type: 'Package Stores',
    integrated: true,
    onboarding_state: 'active',
  },
  {
    id: NEWPORT_ID,
    name: 'Tarrow & Finch Newport',
    address: createAddress('24 Saltgate Wharf', 'Newport', '02840', newportPosition),
    phone_number: '(401) 555-0124',
    email: 'newport@tarrowfinch.example',
    display_email: 'hello@tarrowfinch.example',
    website: 'https://tarrowfinch.example/newport',
    business_hours: {
      tue: { opening: '11:00', closing: '20:00' },
      wed: { opening: '11:00', closing: '20:00' },
      thu: { opening: '11:00', closing: '20:00' },
      fri: { opening: '11:00', closing: '01:00' },
      sat: { opening: '11:00', closing: '01:00' },
      sun: { opening: '12:00', closing: '17:00' },
    },
    delivery_hours: {
      wed: { opening: '12:00', closing: '19:00' },
      thu: { opening: '12:00', closing: '19:00' },
      fri: { opening: '12:00', closing: '22:00' },
      sat: { opening: '12:00', closing: '22:00' },
    },
    pickup: true,
    delivery: true,
    shipping: false,
    delivery_areas: {
      areas: [
        {
          id: 'newport-town',
          coordinates: [areaAround(newportPosition, [3.4, 2.8, 1.9, 1.6, 2.2, 2, 1.4, 2.6])],
          delivery_fee_type: 'flat_fee',
          base_fee: 0,
          delivery_fee: 7.5,
          force_delivery_fee: false,
          minimum_delivery: 75,
        },
      ],
    },
    tip_config: { ...tipSettings, tip_levels: [12, 18, 22], allow_pickup_tip: true },
    allow_store_credit_use: true,
    user_defined_store_credit: false,
    minimum_store_credit_amount: 0,
    store_credit_points_mode: true,
    allow_future_orders: true,
    personalized_merchant_message: '<p>See you on the wharf.</p>',
    app_message: btoa('The little shop by the water.'),
    referral_program: {
      enabled: true,
      amount: 10,
      title: 'Bring a friend aboard',
      message: 'You both get $10 off.',
    },
    wine_club: { enabled: false, name: '', information: '', image: '' },
    app_info: {
      unified_link: 'https://app.tarrowfinch.example/newport',
      feature_path: '/pictures/storefront/newport.svg',
    },
    assets: { campaign_logo_on_light_background: { img: '/pictures/logo/newport.svg' } },
    merchant_type: 'Package Stores',
    integrated: true,
    onboarding_state: 'active',
  },
]

/**
 * Follows the literals above, so a new field there becomes part of the type. The extra stores
 * satisfy it by spreading Providence before they set their own values.
 */
export type Store = ReturnType<typeof createDefaultStores>[number]

/**
 * A whole percentage, not a fraction: 7 dollars on 100.
 */
export const TAX_PERCENT = 7

/** The smallest order that is delivered to an area, in dollars, by the area's id. */
export const minimumOrderDollars: Record<string, number> = { 'providence-far': 30 }
