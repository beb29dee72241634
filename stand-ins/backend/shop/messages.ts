import type { MerchantMessageRecord } from '../../../src/client/records/merchant'

/** A store's news, each with its age in days. */
export const messages: (Omit<MerchantMessageRecord, 'start_date'> & { age: number })[] = [
  {
    age: 1,
    active: true,
    title: 'Harvest week is here',
    body: 'Ten percent off everything from a family vineyard until Sunday.',
    image_url: '/pictures/banner/harvest.svg',
    actions: [
      { title: 'Use Coupon', callback: 'push.useCoupon', params: { coupon_name: 'HARVEST10' } },
    ],
  },
  {
    age: 4,
    active: true,
    title: 'Fresh cans from the bay',
    body: 'Gullhouse delivered this morning. The hazy one never lasts the weekend.',
    actions: [
      { title: 'Open Product', callback: 'push.openProduct', params: { id: 'gullhouse-hazy-ipa' } },
    ],
  },
  {
    age: 30,
    active: false,
    title: 'New hours on weekends',
    body: 'Fridays and Saturdays we now stay until eleven.',
  },
  {
    age: 75,
    active: false,
    title: 'Thank you for ten thousand orders',
    body: 'The next round of tasting cups is on us. Come by.',
    image_url: '/pictures/banner/bubbles.svg',
  },
]
