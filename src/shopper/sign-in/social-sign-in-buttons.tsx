import { Component, createRef } from 'preact'
import { isFacebookBrowser, isSafari } from '../../bridge/page/browser'
import { isPhoneApp } from '../../bridge/page/phone-app'
import { messages } from '../../common/message-service'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { inBackground } from '../../tools/in-background'
import { LatestOnly } from '../../tools/latest-only'
import { hasNativeShell } from '../../tools/native-shell'
import { Markup } from '../../view/markup'
import type { SignInState } from './sign-in-state'
import { SOCIAL_NETWORKS, type SocialNetworkName } from './social-networks'

interface SocialSignInButtonsProps {
  signInState: SignInState
  signupMessage?: string
  allowAppleLogin?: boolean
}

/** Buttons to sign in with a social network, where the browser allows that. */
export class SocialSignInButtons extends Component<SocialSignInButtonsProps> {
  private readonly element = createRef<HTMLDivElement>()
  /** Only the last tap counts: answers from earlier sign-in windows are ignored. */
  private readonly latestAttempt = new LatestOnly()
  /**
   * The network whose sign-in window is open. The buttons still work meanwhile: the sign-in window may be
   * hidden behind our page, and a tap opens it again.
   */
  private networkInUse?: SocialNetworkName
  private hasFailed = false

  /**
   * Loads the social networks' scripts when the sign-in buttons become visible. Most shoppers never open the
   * panel with these buttons, and don't need the scripts.
   */
  private readonly visibilityObserver = new IntersectionObserver(entries => {
    if (!entries.some(entry => entry.isIntersecting)) return
    this.visibilityObserver.disconnect()
    for (const name of this.availableNetworks) {
      const loading = SOCIAL_NETWORKS[name].loadScript?.()
      if (loading) inBackground(loading)
    }
  })

  override componentDidMount() {
    if (this.element.current) this.visibilityObserver.observe(this.element.current)
  }

  override componentWillUnmount() {
    this.visibilityObserver.disconnect()
    this.latestAttempt.ignorePending()
  }

  private get availableNetworks(): SocialNetworkName[] {
    // In Safari, a social network's sign-in window can't answer a frame on a merchant's page.
    const isBlocked = isSafari() && !isPhoneApp()
    const hasApple = hasNativeShell() && this.props.allowAppleLogin
    return [
      ...(isBlocked ? [] : (['google', 'facebook'] as const)),
      ...(hasApple ? ['apple' as const] : []),
    ]
  }

  private async signInWith(name: SocialNetworkName) {
    const isLatest = this.latestAttempt.start()
    this.networkInUse = name
    this.hasFailed = false
    try {
      const { requestCredentials, title } = SOCIAL_NETWORKS[name]
      const credentials = await requestCredentials()
      if (!isLatest()) return
      if (credentials) await this.props.signInState.signInWith(name, credentials, title)
      else console.log('User aborted the login or did not authorize credentials.')
    } catch (failure) {
      if (!isLatest()) return
      this.hasFailed = true
      messages().failure(failure)
    }
    if (isLatest()) this.networkInUse = undefined
  }

  render({ signInState, signupMessage }: SocialSignInButtonsProps) {
    // The browser inside the Facebook app can't open the networks' windows, so there are no buttons.
    if (isFacebookBrowser()) return null
    return (
      <div ref={this.element} class="network-buttons">
        {signupMessage && (
          <p id="customer-login-signup-message">
            <Markup text={signupMessage} />
          </p>
        )}
        {this.availableNetworks.map(name => (
          <FixedAriaLabelButton
            key={name}
            id={`${name}-login`}
            class="button-stable"
            fixedAriaLabel={`Sign in with ${name}`}
            icon={`fa-${name}`}
            isBusy={this.networkInUse === name}
            onClick={() => this.signInWith(name)}
          >
            Sign in with {SOCIAL_NETWORKS[name].title}
          </FixedAriaLabelButton>
        ))}
        {(this.hasFailed || signInState.errorText) && (
          <p class="pm-note">You can also go on with your email or your phone.</p>
        )}
      </div>
    )
  }
}
