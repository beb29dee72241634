import { API_ERROR } from '../../../src/client/api-result'
import type { ClubRecord } from '../../../src/client/records/club'
import type { OfferType } from '../../../src/client/records/search'
import type { Call, Handlers } from '../call'
import { textOf } from '../parameters'
import { Refusal } from '../refusal'
import { clubs } from '../shop/clubs'
import { found } from '../state/shop'
import { localTime } from './delivery'
import { cardOf } from './profile'

export const wineClubs: Handlers['wineClubs'] = {
  getWineClubs: call => {
    const store = call.shop.store(call.segment('merchant_id'))
    return store.wine_club.enabled ? clubs.map(club => clubRecord(call, club)) : []
  },

  getSubscriptionInfo: call => ({
    club: clubRecord(call, clubOf(call)),
    subscription: found(call.customer.subscriptions.get(clubOf(call).id), 'subscription'),
  }),

  subscribe: call => {
    const club = clubOf(call)
    const { addresses, cards, subscriptions } = call.customer
    if (subscriptions.has(club.id)) {
      throw new Refusal(API_ERROR.invalidTransition, 'You are a member of this club already.')
    }
    const { payment_token, address_id } = call.record('customer')
    const token = textOf(payment_token)
    if (!token) throw new Refusal(API_ERROR.missingParameter, 'Please choose a card.')
    const card =
      cards.find(({ payment_method_token }) => payment_method_token === token) ??
      cardOf(token, call.now)
    const offerType = textOf(call.record('order').offer_type) as OfferType
    const address = addresses.find(({ id }) => id === textOf(address_id))
    if (offerType !== 'pick_up' && !address) {
      throw new Refusal(API_ERROR.missingParameter, 'Where shall we bring it?')
    }
    const { now } = call
    const fee = club.addons?.find(addon =>
      offerType === 'delivery' ? addon.is_delivery_fee : addon.description === 'Shipping Fee',
    )
    const delivery = offerType === 'pick_up' ? 0 : Number(fee?.total_amount ?? 0)
    subscriptions.set(club.id, {
      offer_type: offerType,
      billing_day: localTime(new Date(now.getFullYear(), now.getMonth() + 1, 1)),
      created_at: now.toISOString(),
      address: address?.full_address,
      last_4: card.info?.last_4,
      amount: club.amount,
      delivery_fee: delivery,
      tax_amount: club.tax_amount,
      total_amount: Number(club.total_amount) + delivery,
    })
    return { id: club.id }
  },
}

function clubOf(call: Call): ClubRecord {
  return found(
    clubs.find(({ id }) => id === call.segment('club_id')),
    'club',
  )
}

function clubRecord(call: Call, club: ClubRecord): ClubRecord {
  return {
    ...club,
    subscribed: call.session.customer?.subscriptions.has(club.id) ?? false,
    fulfillers: call.shop.stores.map(({ id, name, address }) => ({
      name,
      address: { full_address: address.full_address },
      entity_str: `${id}_merchant`,
    })),
  }
}
