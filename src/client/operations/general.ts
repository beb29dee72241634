import { defineGet, definePost } from '../operation'
import type { AppConfigRecord, IdentityBarcode } from '../records/app-config'
import type { ConversationRecord } from '../records/chat'
import type { WebConfig } from '../records/site-config'
import { locationData } from './for-elements'

interface LegalDocument {
  url?: string
}

type NotificationChannel = 'push_notification' | 'sms' | 'email'

/** Backend calls for configurations, chat, legal documents, and all topics without a file of their own. */
export const generalOperations = {
  /** Does nothing at the backend. An answer shows that the backend is running. */
  check: defineGet<() => unknown>('check.json'),
  /** Loads and changes the ways in which a store may send its offers to the shopper, like text messages. */
  settings: {
    getNotificationPreference: defineGet<
      (merchantId: string) => { promotional_channels?: NotificationChannel[] }
    >('users/customer/merchant/{merchant_id}/notification_preference.json'),
    updateNotificationPreference: definePost<
      (channels: NotificationChannel[], merchantId: string) => unknown
    >('users/customer/merchant/{merchant_id}/notification_preference.json', [
      'promotional_channels',
      'merchant_id',
    ]),
  },
  chat: {
    getConversations: defineGet<(merchantId: string) => ConversationRecord[]>(
      'notification_center/chat/customer/conversations.json',
      ['participant_id'],
    ),
    getConversation: defineGet<(conversationId: string) => ConversationRecord>(
      'notification_center/chat/customer/conversations/{conversation_id}.json',
    ),
    newConversation: definePost<(participantIds: string[]) => ConversationRecord>(
      'notification_center/chat/customer/conversations.json',
      ['participant_ids'],
    ),
    /** Sends the shopper's message to a store by e-mail. */
    newEmailMessage: definePost<
      (message: { name: string; email: string; message: string; recipient_id: string }) => unknown
    >('notification_center/chat/customer/message.json', ['...']),
  },
  appConfig: {
    getData: defineGet<(bundleKey: string) => AppConfigRecord>('app_data/{bundle_key}.json'),
    getIdentityBarcode: defineGet<(bundleKey: string) => IdentityBarcode>(
      'app_data/{bundle_key}/customer_identity_barcode.json',
    ),
  },
  storeFrontConfig: {
    getData: defineGet<(webId: string) => WebConfig>('web_data/{web_id}.json'),
  },
  /** Finds what a merchant has stored at the backend about a page of the site, like the products on it. */
  urlData: {
    get: defineGet<(url: string) => { widget_input?: StoredPageData }>('widget_input.json', [
      'url',
    ]),
    /** Whether the merchant has stored data about the page. The backend counts each call as a visit. */
    exists: definePost<(url: string) => boolean>('widget_input.json', ['url']),
  },
  /** Loads finer categories, like "red" within "wine". `views` are the main categories, like "wine". */
  getBasicCategories: defineGet<(views: string[], merchantId: string) => unknown>(
    'merchants/{merchant_id}/basic_categories.json',
    ['views', 'merchant_id'],
  ),
  locationData,
  getTermsAndConditions: defineGet<(merchantId: string) => LegalDocument>(
    'terms/merchant/{merchant_id}/terms_and_conditions.json',
  ),
  getPrivacyPolicy: defineGet<(merchantId: string) => LegalDocument>(
    'terms/merchant/{merchant_id}/privacy_policy.json',
  ),
  getReturnAndRefundPolicy: defineGet<(merchantId: string) => LegalDocument>(
    'terms/merchant/{merchant_id}/return_and_refund_policy.json',
  ),
  // Not a typing error: the backend's path ends in "?".
  cookieCheck: defineGet<(stage: 'init' | 'verify' | 'approved') => CookieStatus>(
    'cookie_status/check.json?',
    ['stage'],
  ),
  getWidgetManifest: defineGet<() => { entry_point?: string }>('widget_manifest.json'),
}

/** Whether the shopper's browser keeps our cookies. */
export interface CookieStatus {
  has_cookies?: boolean
}

export interface StoredPageData {
  url?: string
  last_update?: string
  created_at?: string
  hits?: number
  data?: unknown
}

/** The location of the shopper's internet connection. */
export interface NetworkLocation {
  latitude?: number
  longitude?: number
  city?: string
  zip?: string
  country_code?: string
  [field: string]: unknown
}
