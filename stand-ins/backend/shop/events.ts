import { NEWPORT, PROVIDENCE } from './stores'

export interface ShopEvent {
  id: string
  store: string
  title: string
  about: string
  picture: string
  /** Days from today; a past event has a negative number. */
  inDays: number
  opening: number
  hours: number
  allDay?: boolean
  online?: string
  products?: string[]
  tickets?: { price: number; left: number }
}

export const events = (): ShopEvent[] => [
  {
    id: 'loire-tasting',
    store: PROVIDENCE,
    title: 'Loire by the glass',
    about:
      'Six wines from the cool end of France, poured by the people who import them. Bread, goat cheese and questions welcome.',
    picture: 'loire',
    inDays: 3,
    opening: 18,
    hours: 2,
    products: ['ratelline-sancerre', 'aubrelune-chablis', 'aubrelune-bourgogne'],
    tickets: { price: 35, left: 12 },
  },
  {
    id: 'friday-pour',
    store: PROVIDENCE,
    title: 'The Friday pour',
    about: 'Four open bottles, no speeches. Drop in between work and dinner.',
    picture: 'pour',
    inDays: 5,
    opening: 17,
    hours: 2,
    products: ['verenna-vermentino', 'vellorotta-barbera'],
  },
  {
    id: 'agave-evening',
    store: PROVIDENCE,
    title: 'Agave beyond margaritas',
    about: 'Blanco, reposado and a smoky stranger from Oaxaca, with snacks from next door.',
    picture: 'agave',
    inDays: 16,
    opening: 19,
    hours: 2,
    products: ['tezcuelo-blanco', 'tezcuelo-reposado', 'yaguila-espadin'],
    tickets: { price: 48, left: 2 },
  },
  {
    id: 'cellar-class',
    store: PROVIDENCE,
    title: 'Start a cellar under the stairs',
    about: 'Marcus shows which bottles get better, which only get older, and how to tell.',
    picture: 'cellar',
    inDays: 24,
    opening: 19,
    hours: 1,
    online: 'https://live.tarrowfinch.example/cellar',
  },
  {
    id: 'wharf-weekend',
    store: NEWPORT,
    title: 'Wharf weekend',
    about: 'Oysters, cold white wine and a view. All day, both days, come as you are.',
    picture: 'wharf',
    inDays: 9,
    opening: 0,
    hours: 47,
    allDay: true,
    products: ['aubrelune-chablis', 'bretemas-albarino', 'brinewater-gin'],
  },
  {
    id: 'brewers-table',
    store: NEWPORT,
    title: "The brewer's table",
    about: 'Gullhouse brings four fresh cans and the people who filled them.',
    picture: 'brewers',
    inDays: 12,
    opening: 18,
    hours: 3,
    products: ['gullhouse-hazy-ipa', 'gullhouse-lager', 'gullhouse-porter'],
    tickets: { price: 20, left: 0 },
  },
  {
    id: 'harvest-lunch',
    store: PROVIDENCE,
    title: 'Harvest lunch',
    about: 'One long table, eight wines and a very good soup.',
    picture: 'harvest',
    inDays: -20,
    opening: 13,
    hours: 3,
    tickets: { price: 60, left: 0 },
  },
]
