/*
 * Gathers backend calls that mostly concern the site rather than products or orders, grouped by
 * topic in one object. Each entry ties a typed signature to a path and, where needed, to a list of
 * request names in the order of the call's arguments; for example, `updateNotificationPreference`
 * takes the channels first, so `promotional_channels` comes before `merchant_id`. Some reads and
 * writes share one path and differ only in `get` or `post`, as `urlData.get` and `urlData.exists`
 * do. `locationData` is the same operation object that for-elements.ts exports.
 */
import { get, post } from '../operation'
import type { AppConfigRecord, IdentityBarcode } from '../records/app-config'
import type { ConversationRecord } from '../records/chat'
import type { WebConfig } from '../records/site-config'
import { locationData } from './for-elements'

/**
 * Shared answer type of the three policy calls. `url` may be missing, so check it before making a
 * link.
 */
interface LegalDocument {
  /** The address of the document's page. */
  url?: string
}

/**
 * Used for both reading and updating preferences, so a new channel added here is accepted in both
 * directions.
 */
type NotificationChannel = 'push_notification' | 'sms' | 'email'

/** Configurations, chat, legal documents, and calls that belong to no store. */
export const site = {
  check: get<() => unknown>('check.json'),
  settings: {
    getNotificationPreference: get<
      (merchantId: string) => { promotional_channels?: NotificationChannel[] }
    >('users/customer/merchant/{merchant_id}/notification_preference.json'),
    updateNotificationPreference: post<
      (channels: NotificationChannel[], merchantId: string) => unknown
    >('users/customer/merchant/{merchant_id}/notification_preference.json', [
      'promotional_channels',
      'merchant_id',
    ]),
  },
  chat: {
    getConversations: get<(merchantId: string) => ConversationRecord[]>(
      'notification_center/chat/customer/conversations.json',
      ['participant_id'],
    ),
    getConversation: get<(conversationId: string) => ConversationRecord>(
      'notification_center/chat/customer/conversations/{conversation_id}.json',
    ),
    newConversation: post<(participantIds: string[]) => ConversationRecord>(
      'notification_center/chat/customer/conversations.json',
      ['participant_ids'],
    ),
    newEmailMessage: post<
      (message: { name: string; email: string; message: string; recipient_id: string }) => unknown
    >('notification_center/chat/customer/message.json', ['...']),
  },
  appConfig: {
    getData: get<(bundleKey: string) => AppConfigRecord>('app_data/{bundle_key}.json'),
    getIdentityBarcode: get<(bundleKey: string) => IdentityBarcode>(
      'app_data/{bundle_key}/customer_identity_barcode.json',
    ),
  },
  storeFrontConfig: {
    getData: get<(webId: string) => WebConfig>('web_data/{web_id}.json'),
  },
  urlData: {
    get: get<(url: string) => { widget_input?: WidgetInput }>('widget_input.json', ['url']),
    exists: post<(url: string) => boolean>('widget_input.json', ['url']),
  },
  getBasicCategories: get<(views: string[], merchantId: string) => unknown>(
    'merchants/{merchant_id}/basic_categories.json',
    ['views', 'merchant_id'],
  ),
  locationData,
  getTermsAndConditions: get<(merchantId: string) => LegalDocument>(
    'terms/merchant/{merchant_id}/terms_and_conditions.json',
  ),
  getPrivacyPolicy: get<(merchantId: string) => LegalDocument>(
    'terms/merchant/{merchant_id}/privacy_policy.json',
  ),
  getReturnAndRefundPolicy: get<(merchantId: string) => LegalDocument>(
    'terms/merchant/{merchant_id}/return_and_refund_policy.json',
  ),
  // The "?" belongs to the backend's path.
  cookieCheck: get<(stage: 'init' | 'verify' | 'approved') => CookieStatus>(
    'cookie_status/check.json?',
    ['stage'],
  ),
  getWidgetManifest: get<() => { entry_point?: string }>('widget_manifest.json'),
}

/** Whether the shopper's browser keeps our cookies. */
export interface CookieStatus {
  /**
   * May be undefined, which is not the same answer as `false`.
   */
  has_cookies?: boolean
}

/** Data that a merchant has stored for the address of a page. */
export interface WidgetInput {
  url?: string
  /**
   * Typed as text, not as a `Date`, so parse it before calculating with it.
   */
  last_update?: string
  created_at?: string
  hits?: number
  /**
   * Has no known shape, so callers must check or cast it before reading its fields.
   */
  data?: unknown
}

/** The location of the shopper's internet connection. */
export interface NetworkLocation {
  /**
   * 0 is a valid coordinate, so compare with `undefined` instead of testing for truthiness.
   */
  latitude?: number
  longitude?: number
  city?: string
  /**
   * Text keeps leading zeros: "02139" as a number would become 2139.
   */
  zip?: string
  country_code?: string
  /**
   * Lets other fields through as `unknown`. A misspelled name like `zipp` therefore compiles too.
   */
  [field: string]: unknown
}
