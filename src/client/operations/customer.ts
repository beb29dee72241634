import { defineDelete, defineGet, definePost } from '../operation'
import type { AddressRecord } from '../records/address'
import type { AccountAnswer, CustomerAtMerchant } from '../records/customer'
import type { LegacyCardRecord, PaymentMethodRecord } from '../records/payment-method'
import type { RecipeRecord } from '../records/recipe'
import { currentUser, userDetails } from './for-elements'

interface AddressChangeAnswer {
  /** All delivery addresses if a delivery address was changed; otherwise all billing addresses. */
  addresses?: AddressRecord[]
  /** The address that was added. */
  new_address?: AddressRecord
}

/**
 * Calls for signing up and in, and for the signed-in shopper's account. No call names the signed-in shopper:
 * the backend recognises them by the browser's cookies.
 */
export const accountOperations = {
  signUp: definePost<
    (
      email: string,
      name: string,
      phoneNumber: string,
      address: AddressRecord,
      dateOfBirth: string,
      password: string,
      passwordConfirmation: string,
      merchantId: string,
    ) => AccountAnswer
  >('users/customer/sign_up.json', [
    'email',
    'name',
    'phone_number',
    'address',
    'date_of_birth',
    'password',
    'password_confirmation',
    'merchant_id',
  ]),
  /** Signs up without a password, by a code that the shopper got as a text message. */
  signUpWithToken: definePost<
    (
      email: string,
      name: string,
      phoneNumber: string,
      countryCode: string,
      dateOfBirth: string,
      code: string,
      merchantId: string,
    ) => AccountAnswer
  >('users/customer/token_sign_up.json', [
    'email',
    'name',
    'phone_number',
    'country_code',
    'date_of_birth',
    'token',
    'merchant_id',
  ]),
  /** Asks the backend to text a code to the shopper's phone. With this code the shopper signs in or up. */
  sendLoginToken: definePost<
    (
      email: string | undefined,
      name: string | undefined,
      phoneNumber: string,
      countryCode?: string,
    ) => string
  >('users/customer/request_token.json', ['email', 'name', 'phone_number', 'country_code']),
  /** Whether no account has this e-mail address or phone number yet. */
  signUpAvailability: definePost<
    (email?: string, phoneNumber?: string) => { sign_up_availability: boolean }
  >('users/customer/sign_up_availability.json', ['email?', 'phone_number?']),
  /** Asks the backend to send an e-mail to a shopper who has forgotten the password. */
  sendPassword: defineGet<(email: string, merchantId?: string) => string>(
    'users/customer/send_password.json',
    ['email', 'merchant_id'],
  ),
  currentUser,
  userDetails,
  signOut: definePost<() => unknown>('users/customer/logout.json'),
  updateCustomer: definePost<(field: Record<string, unknown>) => AccountAnswer>(
    'users/customer.json',
    ['...'],
  ),
  signIn: {
    with: {
      emailPass: definePost<(email: string, password: string, bundleId?: string) => AccountAnswer>(
        'users/customer/sign_in.json',
        ['email', 'password', 'bundle_id'],
      ),
      /** Signs in by a code that the shopper got as a text message. */
      token: definePost<(phoneNumber: string, code: string, bundleId?: string) => AccountAnswer>(
        'users/customer/sign_in.json',
        ['phone_number', 'token', 'bundle_id'],
      ),
      // The token's field is called `accessToken` for Facebook, and `access_token` for Google.
      facebook: definePost<SocialSignIn>(
        'users/customer/openid_sign_in.json',
        ['accessToken', 'merchant_id', 'date_of_birth', 'bundle_id'],
        { provider: 'facebook' },
      ),
      google: definePost<SocialSignIn>(
        'users/customer/openid_sign_in.json',
        ['access_token', 'merchant_id', 'date_of_birth', 'bundle_id'],
        { provider: 'google' },
      ),
      apple: definePost<
        (signInData: object, merchantId?: string, bundleId?: string) => AccountAnswer
      >('users/customer/openid_sign_in.json', ['...', 'merchant_id', 'bundle_id'], {
        provider: 'apple',
      }),
    },
  },

  paymentMethods: defineGet<(receiver: string) => PaymentMethodRecord[]>(
    'payments/customers/payment_methods.json',
    ['payment_receiver'],
  ),
  addCreditCard: definePost<(nonce: string) => AccountAnswer & { new_card: LegacyCardRecord }>(
    'users/customer/credit_card.json',
    ['nonce'],
  ),
  updateCreditCard: definePost<(cardToken: string, changes?: object) => AccountAnswer>(
    'users/customer/update_credit_card.json',
    ['card_token', '...'],
  ),
  removeCreditCard: defineDelete<(cardToken: string) => unknown>(
    'users/customer/credit_card/{card_token}.json',
  ),
  addDeliveryAddress: definePost<(address: AddressRecord, flags?: object) => AddressChangeAnswer>(
    'users/customer/address.json',
    ['address', '...'],
  ),
  addBillingAddress: definePost<(address: AddressRecord, flags?: object) => AddressChangeAnswer>(
    'users/customer/billing_address.json',
    ['address', '...'],
  ),
  editDeliveryAddress: definePost<(addressId: string, changes: object) => AddressChangeAnswer>(
    'users/customer/address/{address_id}.json',
    ['...'],
  ),
  editBillingAddress: definePost<(addressId: string, changes: object) => AddressChangeAnswer>(
    'users/customer/billing_address/{address_id}.json',
    ['...'],
  ),
  deleteDeliveryAddress: defineDelete<(addressId: string) => AddressChangeAnswer>(
    'users/customer/address/{address_id}.json',
  ),
  deleteBillingAddress: defineDelete<(addressId: string) => AddressChangeAnswer>(
    'users/customer/billing_address/{address_id}.json',
  ),

  /** Loads the shopper's data at one store, like store credit. */
  getMerchantRelatedInfo: defineGet<(merchantId: string) => CustomerAtMerchant>(
    'users/customer/merchant/{merchant_id}.json',
    [],
    { omit_history: true },
  ),
  /** Tells the backend that the shopper uses this store's phone app. */
  associateToMerchant: definePost<(merchantId: string, pushToken?: string) => unknown>(
    'users/customer/merchant/{merchant_id}.json',
    ['push_token'],
  ),
  getRecipes: defineGet<(merchantId: string) => RecipeRecord[]>(
    'products/recipes',
    ['merchant_id'],
    {
      new_style: true,
    },
  ),
  postRecipeRating: definePost<(recipeId: string, rating: number) => { recipe_rating: number }>(
    'products/recipes/{recipe_id}/rating.json',
    ['rating'],
  ),
}

type SocialSignIn = (
  accessToken: string,
  merchantId?: string,
  dateOfBirth?: string,
  bundleId?: string,
) => AccountAnswer
