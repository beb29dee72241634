import { get, post, remove } from '../operation'
import type { AddressRecord } from '../records/address'
import type { CustomerAnswer, CustomerAtMerchant } from '../records/customer'
import type { PaymentMethodRecord, StoredCardRecord } from '../records/payment-method'
import type { RecipeRecord } from '../records/recipe'
import { currentUser, userDetails } from './for-elements'

interface Addresses {
  /** All addresses of the same kind after the change. */
  addresses?: AddressRecord[]
  /** The address that was added. */
  new_address?: AddressRecord
}

/** Calls for the signed-in shopper, whom the backend recognises by the browser's cookies. */
export const customer = {
  signUp: post<
    (
      email: string,
      name: string,
      phoneNumber: string,
      address: AddressRecord,
      dateOfBirth: string,
      password: string,
      passwordConfirmation: string,
      merchantId: string,
    ) => CustomerAnswer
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
  signUpWithToken: post<
    (
      email: string,
      name: string,
      phoneNumber: string,
      countryCode: string,
      dateOfBirth: string,
      code: string,
      merchantId: string,
    ) => CustomerAnswer
  >('users/customer/token_sign_up.json', [
    'email',
    'name',
    'phone_number',
    'country_code',
    'date_of_birth',
    'token',
    'merchant_id',
  ]),
  sendLoginToken: post<
    (
      email: string | undefined,
      name: string | undefined,
      phoneNumber: string,
      countryCode?: string,
    ) => string
  >('users/customer/request_token.json', ['email', 'name', 'phone_number', 'country_code']),
  signUpAvailability: post<
    (email?: string, phoneNumber?: string) => { sign_up_availability: boolean }
  >('users/customer/sign_up_availability.json', ['email?', 'phone_number?']),
  sendPassword: get<(email: string, merchantId?: string) => string>(
    'users/customer/send_password.json',
    ['email', 'merchant_id'],
  ),
  currentUser,
  userDetails,
  signOut: post<() => unknown>('users/customer/logout.json'),
  updateCustomer: post<(field: Record<string, unknown>) => CustomerAnswer>('users/customer.json', [
    '...',
  ]),
  signIn: {
    with: {
      emailPass: post<(email: string, password: string, bundleId?: string) => CustomerAnswer>(
        'users/customer/sign_in.json',
        ['email', 'password', 'bundle_id'],
      ),
      token: post<(phoneNumber: string, code: string, bundleId?: string) => CustomerAnswer>(
        'users/customer/sign_in.json',
        ['phone_number', 'token', 'bundle_id'],
      ),
      // The token's field is called `accessToken` for Facebook, and `access_token` for Google.
      facebook: post<SocialSignIn>(
        'users/customer/openid_sign_in.json',
        ['accessToken', 'merchant_id', 'date_of_birth', 'bundle_id'],
        { provider: 'facebook' },
      ),
      google: post<SocialSignIn>(
        'users/customer/openid_sign_in.json',
        ['access_token', 'merchant_id', 'date_of_birth', 'bundle_id'],
        { provider: 'google' },
      ),
      apple: post<(signInData: object, merchantId?: string, bundleId?: string) => CustomerAnswer>(
        'users/customer/openid_sign_in.json',
        ['...', 'merchant_id', 'bundle_id'],
        { provider: 'apple' },
      ),
    },
  },

  paymentMethods: get<(receiver: string) => PaymentMethodRecord[]>(
    'payments/customers/payment_methods.json',
    ['payment_receiver'],
  ),
  addCreditCard: post<(nonce: string) => CustomerAnswer & { new_card: StoredCardRecord }>(
    'users/customer/credit_card.json',
    ['nonce'],
  ),
  updateCreditCard: post<(cardToken: string, changes?: object) => CustomerAnswer>(
    'users/customer/update_credit_card.json',
    ['card_token', '...'],
  ),
  removeCreditCard: remove<(cardToken: string) => unknown>(
    'users/customer/credit_card/{card_token}.json',
  ),
  addDeliveryAddress: post<(address: AddressRecord, flags?: object) => Addresses>(
    'users/customer/address.json',
    ['address', '...'],
  ),
  addBillingAddress: post<(address: AddressRecord, flags?: object) => Addresses>(
    'users/customer/billing_address.json',
    ['address', '...'],
  ),
  editDeliveryAddress: post<(addressId: string, changes: object) => Addresses>(
    'users/customer/address/{address_id}.json',
    ['...'],
  ),
  editBillingAddress: post<(addressId: string, changes: object) => Addresses>(
    'users/customer/billing_address/{address_id}.json',
    ['...'],
  ),
  deleteDeliveryAddress: remove<(addressId: string) => Addresses>(
    'users/customer/address/{address_id}.json',
  ),
  deleteBillingAddress: remove<(addressId: string) => Addresses>(
    'users/customer/billing_address/{address_id}.json',
  ),

  getMerchantRelatedInfo: get<(merchantId: string) => CustomerAtMerchant>(
    'users/customer/merchant/{merchant_id}.json',
    [],
    { omit_history: true },
  ),
  associateToMerchant: post<(merchantId: string, pushToken?: string) => unknown>(
    'users/customer/merchant/{merchant_id}.json',
    ['push_token'],
  ),
  getRecipes: get<(merchantId: string) => RecipeRecord[]>('products/recipes', ['merchant_id'], {
    new_style: true,
  }),
  postRecipeRating: post<(recipeId: string, rating: number) => { recipe_rating: number }>(
    'products/recipes/{recipe_id}/rating.json',
    ['rating'],
  ),
}

type SocialSignIn = (
  accessToken: string,
  merchantId?: string,
  dateOfBirth?: string,
  bundleId?: string,
) => CustomerAnswer
