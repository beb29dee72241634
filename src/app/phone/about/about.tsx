/*
 * Draws the page with which a shopper contacts the store or reads its legal texts. The merchant
 * record supplies the contacts and an optional message, and the callbacks leave it to the caller
 * to open the terms and the privacy policy. Both email links are built from the same app details
 * and differ only in their receiver: the store for one, the address in the settings for the other.
 */
import type { MerchantRecord } from '../../../client/records/merchant'
import { ScrollKeepingList } from '../../../store-front/scroll-keeping-list'
import { phoneFormat } from '../../../tools/phone-format'
import { settings } from '../../../tools/settings'
import { nativeShell } from '../device/native-shell-service'
import { createFeedbackLink } from './feedback-link'
import { decodeStoreMessage } from './store-message'

interface AboutProps {
  merchant: MerchantRecord
  version: string
  onShowTerms(): void
  onShowPrivacy(): void
}

/** The store's contacts, its terms and its privacy policy, and the app's version. */
export function About({ merchant, version, onShowTerms, onShowPrivacy }: AboutProps) {
  const { name: storeName, phone_number: phone } = merchant
  // With `||`, an empty `display_email` falls back to `email` too, which `??` would not do. If
  // both are empty, the envelope link is left out.
  const email = merchant.display_email || merchant.email
  // A message that is absent, invalid or only white space decodes to an empty text, and then no
  // paragraph is drawn.
  const message = decodeStoreMessage(merchant.app_message)
  const appDetails = { storeName, version, device: nativeShell().deviceInfo() }
  return (
    <ScrollKeepingList class="pm-stack about">
      {message && <p class="message">{message}</p>}
      <div class="pm-card">
        <div class="pm-item">
          <span class="pm-item-text">Contact Us</span>
          {email && (
            <a
              class="pm-icon-button"
              href={createFeedbackLink(appDetails, email)}
              aria-label="Email"
            >
              <i class="fa fa-envelope" />
            </a>
          )}
          {phone && (
            <a class="pm-icon-button" href={`tel:${phoneFormat(phone, true)}`} aria-label="Phone">
              <i class="fa fa-phone" />
            </a>
          )}
        </div>
        <Row text="Terms and Conditions" onClick={onShowTerms} />
        <Row text="Privacy Policy" onClick={onShowPrivacy} />
      </div>
      <div class="pm-card">
        <a class="pm-item" href={createFeedbackLink(appDetails, settings.maker.email)}>
          Send Technical Feedback <i class="fa fa-envelope fa-small pm-item-end" />
        </a>
        <p class="pm-item">
          Version{' '}
          <span class="pm-note pm-item-end" translate={false}>
            {version}
          </span>
        </p>
      </div>
    </ScrollKeepingList>
  )
}

function Row({ text, onClick }: { text: string; onClick(): void }) {
  return (
    <button type="button" class="pm-item" onClick={onClick}>
      {text} <i class="fa fa-chevron-right fa-small pm-item-end" />
    </button>
  )
}
