import { viaGet, viaPost } from '../operation'
import type { AppConfigRecord, IdentityBarcode } from '../records/app-config'
import type { ConversationRecord } from '../records/chat'
import type { WebConfig } from '../records/site-config'
import { locationData } from './for-elements'

interface LegalDocument {
  /** The address of the document's page. */
  url?: string
}

type NotificationChannel = 'push_notification' | 'sms' | 'email'

/** Configurations, chat, legal documents, and calls that belong to no store. */
export const generalOperations = {
  /** Answers if the backend is running. */
  check: viaGet<() => unknown>('check.json'),
  settings: {
    getNotificationPreference: viaGet<
      (merchantId: string) => { promotional_channels?: NotificationChannel[] }
    >('users/customer/merchant/{merchant_id}/notification_preference.json'),
    updateNotificationPreference: viaPost<
      (channels: NotificationChannel[], merchantId: string) => unknown
    >('users/customer/merchant/{merchant_id}/notification_preference.json', [
      'promotional_channels',
      'merchant_id',
    ]),
  },
  chat: {
    getConversations: viaGet<(merchantId: string) => ConversationRecord[]>(
      'notification_center/chat/customer/conversations.json',
      ['participant_id'],
    ),
    getConversation: viaGet<(conversationId: string) => ConversationRecord>(
      'notification_center/chat/customer/conversations/{conversation_id}.json',
    ),
    newConversation: viaPost<(participantIds: string[]) => ConversationRecord>(
      'notification_center/chat/customer/conversations.json',
      ['participant_ids'],
    ),
    newEmailMessage: viaPost<
      (message: { name: string; email: string; message: string; recipient_id: string }) => unknown
    >('notification_center/chat/customer/message.json', ['...']),
  },
  appConfig: {
    getData: viaGet<(bundleKey: string) => AppConfigRecord>('app_data/{bundle_key}.json'),
    getIdentityBarcode: viaGet<(bundleKey: string) => IdentityBarcode>(
      'app_data/{bundle_key}/customer_identity_barcode.json',
    ),
  },
  storeFrontConfig: {
    getData: viaGet<(webId: string) => WebConfig>('web_data/{web_id}.json'),
  },
  /** Data that merchants have stored for the address of a page. */
  urlData: {
    get: viaGet<(url: string) => { widget_input?: StoredPageData }>('widget_input.json', ['url']),
    /**
     * Whether merchants have stored data for the address. The backend also counts this call as a visit of the
     * page.
     */
    exists: viaPost<(url: string) => boolean>('widget_input.json', ['url']),
  },
  /** Loads the categories, like "red", within main categories, like "wine". `views` are the main ones. */
  getBasicCategories: viaGet<(views: string[], merchantId: string) => unknown>(
    'merchants/{merchant_id}/basic_categories.json',
    ['views', 'merchant_id'],
  ),
  locationData,
  getTermsAndConditions: viaGet<(merchantId: string) => LegalDocument>(
    'terms/merchant/{merchant_id}/terms_and_conditions.json',
  ),
  getPrivacyPolicy: viaGet<(merchantId: string) => LegalDocument>(
    'terms/merchant/{merchant_id}/privacy_policy.json',
  ),
  getReturnAndRefundPolicy: viaGet<(merchantId: string) => LegalDocument>(
    'terms/merchant/{merchant_id}/return_and_refund_policy.json',
  ),
  // The "?" belongs to the backend's path.
  cookieCheck: viaGet<(stage: 'init' | 'verify' | 'approved') => CookieStatus>(
    'cookie_status/check.json?',
    ['stage'],
  ),
  getWidgetManifest: viaGet<() => { entry_point?: string }>('widget_manifest.json'),
}

/** Whether the shopper's browser keeps our cookies. */
export interface CookieStatus {
  has_cookies?: boolean
}

/** What a merchant has stored for the address of a page. */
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
