/*
 * Lists wine clubs, signs customers up for them and shows their memberships. Signing up gathers
 * the card, address, fee and plan from the request, then writes one membership under the club's
 * id. The helpers below read their own part of the request and throw a Refusal when a choice is
 * not acceptable.
 */
import { API_ERROR } from '../../../src/client/api-result'
import type { ClubRecord } from '../../../src/client/records/club'
import type { OfferType } from '../../../src/client/records/search'
import type { BackendCall, Handlers } from '../call'
import { toCents, toDollars } from '../money'
import { flagOf, listOf, numberOf, recordOf, textOf } from '../parameters'
import { Refusal } from '../refusal'
import { clubs } from '../shop/clubs'
import { requireFound } from '../state/database'
import { formatLocalTime } from './delivery'
import { chargeCard } from './profile'

export const clubHandlers: Handlers['wineClubs'] = {
  getWineClubs: call => {
    const store = call.database.getStore(call.pathValue('merchant_id'))
    return store.wine_club.enabled ? clubs.map(club => completeClubRecord(call, club)) : []
  },

  getSubscriptionInfo: call => {
    const club = findClub(call)
    // Taking signUpChoices out here keeps it from reaching the client with the rest of the
    // membership.
    const { signUpChoices, ...subscription } = requireFound(
      call.customer.clubMemberships.get(club.id),
      'membership',
    )
    return { club: completeClubRecord(call, club), subscription }
  },

  subscribe: call => {
    const club = findClub(call)
    const { addresses, billingAddresses, clubMemberships } = call.customer
    // Memberships are keyed by club id, so a second sign-up would overwrite the first one.
    if (clubMemberships.has(club.id)) {
      throw new Refusal(API_ERROR.invalidTransition, 'You are a member of this club already.')
    }
    const { payment_token, address_id } = call.recordValue('customer')
    if (!textOf(payment_token)) {
      throw new Refusal(API_ERROR.missingParameter, 'Please choose a card.')
    }
    const card = chargeCard(call, textOf(payment_token))
    const offerType = textOf(call.recordValue('order').offer_type) as OfferType
    const address = [...addresses, ...billingAddresses].find(({ id }) => id === textOf(address_id))
    if (offerType !== 'pick_up' && !address) {
      throw new Refusal(API_ERROR.missingParameter, 'Where shall we bring it?')
    }
    // Any offer type but delivery finds its fee by the exact description, so renaming that add-on
    // would silently drop the fee from the total.
    const fee = club.addons?.find(addon =>
      offerType === 'delivery' ? addon.is_delivery_fee : addon.description === 'Shipping Fee',
    )
    const deliveryFee = offerType === 'pick_up' ? undefined : fee
    const plan = chosenPlan(call, club)
    // Adds up one field of the club, the fee and the plan in whole cents, which avoids rounding
    // errors of decimal dollars. A missing part counts as 0: a club at $50 with a $10 fee and no
    // plan gives 5000 + 1000 + 0 cents, or $60.
    const total = (field: 'tax_amount' | 'total_amount') =>
      toDollars(
        [club, deliveryFee, plan].reduce(
          (sum, part) => sum + toCents(Number(part?.[field] ?? 0)),
          0,
        ),
      )
    // Billing falls on the first of the next month. In December the month number becomes 12, which
    // Date turns into January of the following year.
    const { now } = call
    // The helpers called within this object run before the entry is stored, so a refusal from them
    // leaves no membership behind.
    clubMemberships.set(club.id, {
      offer_type: offerType,
      billing_day: formatLocalTime(new Date(now.getFullYear(), now.getMonth() + 1, 1)),
      created_at: now.toISOString(),
      address: address?.full_address,
      last_4: card.info?.last_4,
      amount: club.amount,
      delivery_fee: deliveryFee?.subtotal_amount,
      tax_amount: total('tax_amount'),
      total_amount: total('total_amount'),
      signUpChoices: {
        from: fulfillingStoreName(call),
        plan: plan?.description,
        cycles: chosenMonthCount(call, club),
        gift: recipientName(call),
      },
    })
    return { id: crypto.randomUUID() }
  },
}

/** The store that hands out the bottles: the one that the shopper chose, or else the club's own. */
function fulfillingStoreName(call: BackendCall): string {
  // An empty text has to fall back to the club's store too, which is why this uses || and not ??.
  const storeId = call.text('fulfiller').replace(/_merchant$/, '') || call.pathValue('merchant_id')
  return call.database.getStore(storeId).name ?? ''
}

function chosenPlan(call: BackendCall, { addons = [] }: ClubRecord) {
  // Only the first add-on sent counts. It must be selectable, so a fee cannot be passed off as a
  // plan.
  const [chosen] = listOf(call.parameters.addons).map(recordOf)
  if (!chosen) return undefined
  const plan = addons.find(({ id, is_selectable }) => is_selectable && id === textOf(chosen.id))
  return requireFound(plan, 'plan')
}

/** After how many months the membership ends; 0 if it goes on until the shopper cancels it. */
function chosenMonthCount(call: BackendCall, { limited_cycle_options = [] }: ClubRecord): number {
  const cycles = numberOf(call.parameters.limited_cycles)
  // Zero passes without being among the options. If a club offers 3 and 6 months, 6 is returned
  // and 4 is refused.
  if (!cycles || limited_cycle_options.includes(cycles)) return cycles
  throw new Refusal(API_ERROR.invalidParameter, 'This club does not end after so many months.')
}

/** The name of the person who gets the membership as a gift. */
function recipientName(call: BackendCall): string | undefined {
  const { is_a_gift, name, phone_number, email } = call.recordValue('gift_info')
  if (!flagOf(is_a_gift)) return undefined
  // The phone number and email are required as well, although only the name is kept with the
  // membership.
  if (textOf(name) && textOf(phone_number) && textOf(email)) return textOf(name)
  throw new Refusal(API_ERROR.missingParameter, 'Who gets this, and how do we reach them?')
}

function findClub(call: BackendCall): ClubRecord {
  return requireFound(
    clubs.find(({ id }) => id === call.pathValue('club_id')),
    'club',
  )
}

/** Adds to a club's record whether the shopper is a member, and which stores can hand out the bottles. */
function completeClubRecord(call: BackendCall, club: ClubRecord): ClubRecord {
  return {
    ...club,
    subscribed: call.session.customer?.clubMemberships.has(club.id) ?? false,
    fulfillers: call.stores.map(({ id, name, address }) => ({
      name,
      address: { full_address: address.full_address },
      entity_str: `${id}_merchant`,
    })),
  }
}
