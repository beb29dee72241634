import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { whenSiteSignedOn } from '../bridge/outer-page/when-site-signed-on'
import { addStyle } from '../bridge/page/document-head'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { BaseWidget } from '../widgets/base-widget'
import { BuyButton } from '../widgets/buy-button'
import type { ChatWidget } from '../widgets/chat-widget'
import { createSvgIcon } from '../widgets/menu-button'
import { type Hook, runHook } from './base/hooks'
import { styleSheetPath } from './base/style-sheets'
import type { DeployerWithPanels } from './panels/panel-definition'
import { sidePanels } from './panels/side-panels'
import { addPanelSlots } from './panels/slots'
import { togglePanel } from './panels/toggle-panel'
import { reportMissing } from './site/page-advice'
import type { ProviderConfig } from './site/provider-config'

declare module '../bridge/pellmora-widget' {
  interface PellmoraWidget {
    chat?: Chat
    chatButton?: BuyButton
  }
}

/** The chat with a store, in a panel that a floating button opens. */
export class Chat implements DeployerWithPanels {
  readonly document = document
  /** A panel that opens closes the other panels. */
  readonly closesOtherPanels = true
  readonly config: ProviderConfig
  readonly merchantId?: string
  deployed = false
  chatReadyCallback?: Hook<ChatWidget>

  constructor(
    readonly element: HTMLElement,
    given: ProviderConfig = {},
  ) {
    const { merchantId, colorScheme, allow_email_contact } = given
    const { allow_chat_contact = !allow_email_contact } = given
    this.config = { merchantId, colorScheme, allow_email_contact, allow_chat_contact }
    this.merchantId = merchantId
    if (colorScheme) this.setColorScheme(colorScheme)
  }

  getMerchantId() {
    return this.merchantId ?? ''
  }

  getOrigin() {
    return location.origin
  }

  setColorScheme(colors: ColorSchemeMap) {
    BaseWidget.setColorScheme(colors)
  }

  onChatReady(hook: Hook<ChatWidget>) {
    this.chatReadyCallback = hook
  }

  deploy() {
    if (this.deployed) return
    this.deployed = true
    whenSiteSignedOn(() => void this._deploy())
  }

  async _deploy() {
    if (reportMissing('Chat', { element: this.element, merchantId: this.merchantId })) return
    addStyle(`${styleSheetPath('chat')}.css`)
    this.element.replaceChildren()
    addPanelSlots('pellmora-chat-containers', ['chat'], this.element)
    const ready = sidePanels().ensureWidget('chat', this)
    const { chatButton: existingButton } = pellmoraWidget
    if (!existingButton) pellmoraWidget.chatButton = createChatButton()
    // A merchant's router may have removed the button from the page: then it is added again.
    else if (!existingButton.button.isConnected) document.body.append(existingButton.button)

    const chat = await ready
    chat.on('conversationChange', () => pellmoraWidget.chatButton?.animate())
    chat.on('goToLogin', () => {
      // Shoppers sign in on the account's panel, which needs a deployer. If the page has nothing else of the
      // shop, the chat is that deployer.
      if (!sidePanels().firstDeployer) sidePanels().addDeployer(this)
      void sidePanels().signInAndReturn('chat')
    })
    void runHook(this.chatReadyCallback, chat)
  }
}

function createChatButton() {
  const floating = new BuyButton(document.body)
  floating.addClass('pellmora-chat-button')
  floating.setText('')
  const icon = document.createElement('div')
  icon.append(createSvgIcon('M4 4.5h16v11.5h-9.5L6 20v-4H4zM8 8.5h8M8 12h5'))
  floating.button.append(icon)
  floating.button.ariaLabel = 'Chat'
  floating.onClick(() => void togglePanel('chat', true))
  return floating
}
