import { Component } from 'preact'
import { call } from '../bridge/remote-function'
import type { MerchantPolicies } from '../bridge/remote-functions'
import { inBackground } from '../tools/in-background'
import { safeUrl } from '../tools/safe-url'
import { AuthorizationFooter } from './authorization-footer'

interface SmallPrintProps {
  merchantId: string
  /** Resolves when a merchant's page has started our SDK, which loads the links. Our own pages don't need it. */
  waitUntilReady?: () => Promise<void>
}

/** The terms that a shopper accepts with an order, shown below its price. */
export class SmallPrint extends Component<SmallPrintProps> {
  private policies?: MerchantPolicies | null

  override componentDidMount() {
    inBackground(this.loadPolicies())
  }

  private async loadPolicies() {
    await this.props.waitUntilReady?.()
    this.policies = await call('SDK_getMerchantPolicies', this.props.merchantId)
  }

  render() {
    const { termsAndConditions, privacyPolicy } = this.policies ?? {}
    return (
      <div class="pm-form pm-note">
        <p>
          By placing my order I agree to the{' '}
          <PolicyLink url={termsAndConditions}>terms and conditions</PolicyLink> and the{' '}
          <PolicyLink url={privacyPolicy}>privacy policy</PolicyLink>.
        </p>
        <AuthorizationFooter />
      </div>
    )
  }
}

/** Opens in another tab, so that the page keeps what the shopper has typed. */
function PolicyLink({ url, children }: { url?: string | null; children: string }) {
  if (!url) return <>{children}</>
  return (
    <a href={safeUrl(url)} target="_blank" rel="noopener">
      {children}
    </a>
  )
}
