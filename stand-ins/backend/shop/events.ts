/*
 * Holds the events of both stores and works out when they take place. An event stores its date as
 * a distance from today, and `eventTimes` turns that into timestamps for a given moment. The list
 * therefore keeps its mix of upcoming and past events whenever the backend runs. The entries also
 * cover unusual cases, such as no date, no address, no tickets left and several stores.
 */
import { NEWPORT_ID, PROVIDENCE_ID } from './stores'

export interface StoreEvent {
  /**
   * Unique in the list, and written as words with hyphens.
   */
  id: string
  /**
   * The store that holds the event. Stores that merely take part belong in `otherStoreIds`.
   */
  storeId: string
  title: string
  description: string
  /** The name of the event's picture, such as "loire". It is empty if the store has removed the picture. */
  pictureName?: string
  /** Missing while the date isn't known. */
  time?: EventTime
  /**
   * Doesn't affect the calculation in `eventTimes`, so `time` still needs its hours: the wharf
   * weekend starts at hour 0 and lasts 47 hours, which ends it at 23:00 on the second day.
   */
  allDay?: boolean
  /**
   * For an event whose place isn't announced yet. It is separate from `time`, so such an event can
   * still have a date and tickets.
   */
  hasNoAddress?: boolean
  /** Other stores that take part. */
  otherStoreIds?: string[]
  /** For an event that shoppers watch online. */
  streamUrl?: string
  /**
   * Ids of products that go with the event, such as "brinewater-gin". Nothing here checks that
   * they exist.
   */
  productIds?: string[]
  /** The ticket's price in dollars, and the number of tickets left. Missing for a free event. */
  tickets?: { price: number; left: number }
}

/** An event's time by the store's clock. */
interface EventTime {
  /** Days from today; a past event has a negative number. */
  inDays: number
  /**
   * A full hour from 0 to 23; the minutes are always zero.
   */
  startHour: number
  /**
   * May run past midnight or over several days, because the end is counted from the start and not
   * from the day.
   */
  durationHours: number
}

/**
 * A function rather than a constant, so each call builds new objects and a caller can change its
 * list without affecting another's.
 */
export const events = (): StoreEvent[] => [
  {
    id: 'loire-tasting',
    storeId: PROVIDENCE_ID,
    title: 'Loire by the glass',
    description:
      'Six wines from the cool end of France, poured by the people who import them. Bread, goat cheese and questions welcome.',
    pictureName: 'loire',
    time: { inDays: 3, startHour: 18, durationHours: 2 },
    productIds: ['ratelline-sancerre', 'aubrelune-chablis', 'aubrelune-bourgogne'],
    tickets: { price: 35, left: 12 },
  },
  {
    id: 'friday-pour',
    storeId: PROVIDENCE_ID,
    title: 'The Friday pour',
    description: 'Four open bottles, no speeches. Drop in between work and dinner.',
    pictureName: 'pour',
    time: { inDays: 5, startHour: 17, durationHours: 2 },
    productIds: ['verenna-vermentino', 'vellorotta-barbera'],
  },
  {
    id: 'agave-evening',
    storeId: PROVIDENCE_ID,
    title: 'Agave beyond margaritas',
    description: 'Blanco, reposado and a smoky stranger from Oaxaca, with snacks from next door.',
    pictureName: 'agave',
    time: { inDays: 16, startHour: 19, durationHours: 2 },
    productIds: ['tezcuelo-blanco', 'tezcuelo-reposado', 'yaguila-espadin'],
    tickets: { price: 48, left: 2 },
  },
  {
    id: 'cellar-class',
    storeId: PROVIDENCE_ID,
    title: 'Start a cellar under the stairs',
    description: 'Marcus shows which bottles get better, which only get older, and how to tell.',
    pictureName: 'cellar',
    time: { inDays: 24, startHour: 19, durationHours: 1 },
    streamUrl: 'https://live.tarrowfinch.example/cellar',
  },
  {
    id: 'wharf-weekend',
    storeId: NEWPORT_ID,
    title: 'Wharf weekend',
    description: 'Oysters, cold white wine and a view. All day, both days, come as you are.',
    pictureName: 'wharf',
    otherStoreIds: [PROVIDENCE_ID],
    time: { inDays: 9, startHour: 0, durationHours: 47 },
    allDay: true,
    productIds: ['aubrelune-chablis', 'bretemas-albarino', 'brinewater-gin'],
  },
  {
    id: 'brewers-table',
    storeId: NEWPORT_ID,
    title: "The brewer's table",
    description: 'Gullhouse brings four fresh cans and the people who filled them.',
    pictureName: 'brewers',
    time: { inDays: 12, startHour: 18, durationHours: 3 },
    productIds: ['gullhouse-hazy-ipa', 'gullhouse-lager', 'gullhouse-porter'],
    tickets: { price: 20, left: 0 },
  },
  {
    id: 'harvest-lunch',
    storeId: PROVIDENCE_ID,
    title: 'Harvest lunch',
    description: 'One long table, eight wines and a very good soup.',
    pictureName: 'harvest',
    time: { inDays: -20, startHour: 13, durationHours: 3 },
    tickets: { price: 60, left: 0 },
  },
  {
    id: 'blind-tasting',
    storeId: PROVIDENCE_ID,
    title: 'Blind: is it the expensive one?',
    description: 'Ten bottles in ten paper bags. Whoever finds the Barolo takes it home.',
    pictureName: 'cellar',
    time: { inDays: 8, startHour: 19, durationHours: 2 },
    tickets: { price: 25, left: 0 },
  },
  // Events with missing or wrong data, as somebody in a hurry enters them.
  {
    id: 'family-dinner',
    storeId: PROVIDENCE_ID,
    title: 'Dinner with the Vellorotta family',
    description: 'They said yes! We are still looking for a day.',
  },
  {
    id: 'somewhere-sparkling',
    storeId: PROVIDENCE_ID,
    title: 'Sparkling, somewhere by the water',
    description: 'We tell you where on the day before. Bring a blanket.',
    pictureName: '',
    time: { inDays: 30, startHour: 17, durationHours: 3 },
    hasNoAddress: true,
    tickets: { price: 18.5, left: 40 },
  },
  {
    id: 'port-and-cheese',
    storeId: PROVIDENCE_ID,
    title: 'Port & <b>cheese</b>',
    description:
      'See <a href="https://tarrowfinch.example/cheese">the <b>cheeses</b></a>, or <a href="javascript:alert(1)">not</a>.<script>alert(2)</script><img src="none.png" onerror="alert(3)"><span style="position:fixed;inset:0">Everywhere</span>',
    pictureName: 'harvest',
    time: { inDays: 40, startHour: 18, durationHours: 2 },
  },
]

/**
 * Timestamps count in milliseconds, so hours are multiplied by this before they are added.
 */
const HOUR_MS = 60 * 60 * 1000

/**
 * Returns the time fields of an event's record as ISO texts in UTC. With `inDays` 3, `startHour`
 * 18 and `durationHours` 2, the event runs from 18:00 to 20:00 three days after `now`, and the
 * sale ends at 17:00.
 */
export function eventTimes({ time }: StoreEvent, now: Date) {
  // Without a date the result has no fields at all, rather than fields with empty values.
  if (!time) return {}
  // Midnight at the start of the event's day, in the time zone of the running process; the time of
  // day in `now` is dropped. `Date` carries days over into other months: the 28th of a month with
  // 30 days plus 5 is day 33, the 3rd of the next month. Negative distances work the same way.
  const day = new Date(now.getFullYear(), now.getMonth(), now.getDate() + time.inDays)
  // `setHours` changes `day` and returns the new time as a number, which the next line can add to.
  const start = day.setHours(time.startHour)
  const after = (hours: number) => new Date(start + hours * HOUR_MS).toISOString()
  // The ticket sale ends one hour before the start, hence the -1. The field is filled in for free
  // events too.
  return { start_time: after(0), end_time: after(time.durationHours), sale_end_date: after(-1) }
}
