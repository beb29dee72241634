import { Component, createRef } from 'preact'
import { isFacebookBrowser, isSafari } from '../../bridge/page/browser'
import { isPhoneApp } from '../../bridge/page/phone-app'
import { messages } from '../../common/message-service'
import { NamedButton } from '../../pieces/named-button'
import { inBackground } from '../../tools/in-background'
import { latestOnly } from '../../tools/latest-only'
import { hasNativeShell } from '../../tools/native-shell'
import { Markup } from '../../view/markup'
import { NETWORKS, type NetworkName } from './networks'
import type { SignIn } from './sign-in'

interface NetworkButtonsProps {
  signIn: SignIn
  /** Markup. */
  signupMessage?: string
  allowAppleLogin?: boolean
}

/** Signing in with another maker's account, where the browser lets that happen. */
export class NetworkButtons extends Component<NetworkButtonsProps> {
  private readonly element = createRef<HTMLDivElement>()
  private readonly questions = latestOnly()
  /** Whose window is open. The other ways stay free: that window may have been lost. */
  private asked?: NetworkName
  private hasFailed = false

  /** Most shoppers never open the panel that this may stand in, so nothing is loaded before. */
  private readonly sight = new IntersectionObserver(entries => {
    if (!entries.some(entry => entry.isIntersecting)) return
    this.sight.disconnect()
    for (const name of this.names) {
      const loaded = NETWORKS[name].prepare?.()
      if (loaded) inBackground(loaded)
    }
  })

  override componentDidMount() {
    if (this.element.current) this.sight.observe(this.element.current)
  }

  override componentWillUnmount() {
    this.sight.disconnect()
    this.questions()
  }

  private get names(): NetworkName[] {
    // Safari keeps the networks' windows from answering to a merchant's page.
    const isDeaf = isSafari() && !isPhoneApp()
    const hasApple = hasNativeShell() && this.props.allowAppleLogin
    return [
      ...(isDeaf ? [] : (['google', 'facebook'] as const)),
      ...(hasApple ? ['apple' as const] : []),
    ]
  }

  private async ask(name: NetworkName) {
    const isLatest = this.questions()
    this.asked = name
    this.hasFailed = false
    try {
      const { ask, title } = NETWORKS[name]
      const credentials = await ask()
      if (!isLatest()) return
      if (credentials) await this.props.signIn.signInWith(name, credentials, title)
      else console.log('User aborted the login or did not authorize credentials.')
    } catch (failure) {
      if (!isLatest()) return
      this.hasFailed = true
      messages().error(failure)
    }
    if (isLatest()) this.asked = undefined
  }

  render({ signIn, signupMessage }: NetworkButtonsProps) {
    // Its windows can't be opened from inside its own app.
    if (isFacebookBrowser()) return null
    return (
      <div ref={this.element} class="network-buttons">
        {signupMessage && (
          <p id="customer-login-signup-message">
            <Markup text={signupMessage} />
          </p>
        )}
        {this.names.map(name => (
          <NamedButton
            key={name}
            id={`${name}-login`}
            class="button-stable"
            label={`Sign in with ${name}`}
            icon={`fa-${name}`}
            isBusy={this.asked === name}
            onClick={() => this.ask(name)}
          >
            Sign in with {NETWORKS[name].title}
          </NamedButton>
        ))}
        {(this.hasFailed || signIn.refusal) && (
          <p class="pm-note">You can also go on with your email or your phone.</p>
        )}
      </div>
    )
  }
}
