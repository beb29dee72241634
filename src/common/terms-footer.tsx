/*
 * Shows a row of policy links, a link to the maker's website, and a button that opens and closes
 * the contact details. The policy links start with the maker's addresses from the settings, so
 * there is something to show at once. Once mounted with a merchant id, the footer asks for that
 * store's policies through a remote call, and an answer replaces all three links. If the call
 * fails or brings nothing, the first links stay.
 */
import { Component } from 'preact'
import { call } from '../bridge/remote-function'
import { safeUrl } from '../tools/safe-url'
import { settings } from '../tools/settings'

interface TermsFooterProps {
  merchantId?: string
}

/**
 * Links to the store's policies, and a contact for help. Without a store, the links lead to the policies of
 * the company that makes this platform.
 */
export class TermsFooter extends Component<TermsFooterProps> {
  private policies: Partial<Record<'terms' | 'privacy' | 'refunds', string | null>> = {
    terms: settings.maker.termsAndConditions,
    privacy: settings.maker.privacyPolicy,
    refunds: settings.maker.returnAndRefundPolicy,
  }
  private showsContact = false

  /**
   * Runs once for each mounted footer, so a different `merchantId` in later props doesn't load
   * policies by itself.
   */
  override async componentDidMount() {
    const { merchantId } = this.props
    if (!merchantId) return
    const policies = await call('SDK_getMerchantPolicies', merchantId).catch(() => undefined)
    if (!policies) return
    // The object is replaced and not merged. If a store has only a privacy policy, the maker's
    // terms and refund links disappear, and can't pass for the store's own.
    this.policies = {
      terms: policies.termsAndConditions,
      privacy: policies.privacyPolicy,
      refunds: policies.returnAndRefundPolicy,
    }
  }

  render() {
    const { maker } = settings
    const { terms, privacy, refunds } = this.policies
    return (
      <footer class="terms-footer">
        <p>
          <PolicyLink url={terms} title="Terms and conditions" />
          <PolicyLink url={privacy} title="Privacy policy" />
          <PolicyLink url={refunds} title="Return and refund policy" />
          <a href={maker.website} target="_blank" rel="noopener">
            Powered By {maker.name}
          </a>
        </p>
        {this.showsContact && (
          <p class="terms-contact">
            <a href={`mailto:${maker.email}`}>Email us</a> Or{' '}
            <a href={`tel:${maker.phone}`}>({maker.phone})</a>
          </p>
        )}
        <button
          type="button"
          class="pm-icon-button"
          aria-label="Contact"
          aria-expanded={this.showsContact}
          onClick={() => {
            this.showsContact = !this.showsContact
          }}
        >
          <i class={`fa ${this.showsContact ? 'fa-info-circle-full' : 'fa-info-circle'}`} />
        </button>
      </footer>
    )
  }
}

/** Shows nothing if the store doesn't have this policy. */
function PolicyLink({ url, title }: { url?: string | null; title: string }) {
  // The separator is returned together with its link, so a missing policy doesn't leave a stray
  // one behind.
  if (!url) return null
  return (
    <>
      <a href={safeUrl(url)} target="_blank" rel="noopener">
        {title}
      </a>
      <span aria-hidden="true">|</span>
    </>
  )
}
