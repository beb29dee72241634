import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { whenSiteKeyArrives } from '../bridge/outer-page/when-site-key-arrives'
import { addStyle } from '../bridge/page/document-head'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { BaseWidget } from '../widgets/base-widget'
import { BuyButton } from '../widgets/buy-button'
import type { ChatWidget } from '../widgets/chat-widget'
import { createSvgIcon } from '../widgets/menu-button'
import { type MerchantCallback, runMerchantCallback } from './base/merchant-callback'
import { stylePathWithoutExtension } from './base/style-sheets'
import { type DeployerWithPanels, widgetOf } from './panels/panel-definition'
import { sidePanels } from './panels/side-panels'
import { addPanelSlots } from './panels/slots'
import { togglePanel } from './panels/toggle-panel'
import { reportMissing } from './site/page-advice'
import type { ProviderConfig } from './site/provider-config'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    chat?: Chat
    chatButton?: BuyButton
  }
}

/** Places the chat with a store on a merchant's page, and a floating button that opens the chat. */
export class Chat implements DeployerWithPanels {
  /** Not used here, but merchants' code may read it. */
  readonly document = document
  readonly closesOtherPanels = true
  readonly config: ProviderConfig
  readonly merchantId?: string
  deployed = false
  chatReadyCallback?: MerchantCallback<ChatWidget>

  constructor(
    readonly element: HTMLElement,
    pageConfig: ProviderConfig = {},
  ) {
    const { merchantId, colorScheme, allow_email_contact } = pageConfig
    const { allow_chat_contact = !allow_email_contact } = pageConfig
    this.config = { merchantId, colorScheme, allow_email_contact, allow_chat_contact }
    this.merchantId = merchantId
    if (colorScheme) this.setColorScheme(colorScheme)
  }

  getMerchantId() {
    return this.merchantId ?? ''
  }

  /** Just the site's address: a page with only the chat has no name at the backend. */
  getOrigin() {
    return location.origin
  }

  setColorScheme(colors: ColorSchemeMap) {
    BaseWidget.setColorScheme(colors)
  }

  onChatReady(callback: MerchantCallback<ChatWidget>) {
    this.chatReadyCallback = callback
  }

  deploy() {
    if (this.deployed) return
    this.deployed = true
    whenSiteKeyArrives(() => void this._deploy())
  }

  /** Called by `deploy` once the page can send requests to the backend. */
  async _deploy() {
    if (reportMissing('Chat', { element: this.element, merchantId: this.merchantId })) return
    addStyle(`${stylePathWithoutExtension('chat')}.css`)
    // In a single-page app, the panel can already be here.
    if (!this.element.contains(widgetOf('chat')?.element ?? null)) this.element.replaceChildren()
    addPanelSlots('pellmora-chat-containers', ['chat'], this.element)
    const ready = sidePanels().ensureWidget('chat', this)
    const { chatButton: existingButton } = pellmoraWidget
    if (!existingButton) pellmoraWidget.chatButton = createChatButton()
    // The merchant's page may have removed the button: then it is added again.
    else if (!existingButton.button.isConnected) document.body.append(existingButton.button)

    const chat = await ready
    chat.on('conversationChange', () => pellmoraWidget.chatButton?.animate())
    chat.on('goToLogin', () => {
      // On a page with only the chat, the panel in which shoppers sign in has no store yet. It gets the
      // chat's store here.
      if (!sidePanels().mainDeployer) sidePanels().addDeployer(this)
      void sidePanels().signInAndReturn('chat')
    })
    void runMerchantCallback(this.chatReadyCallback, chat)
  }
}

function createChatButton() {
  const chatButton = new BuyButton(document.body)
  chatButton.addClass('pellmora-chat-button')
  chatButton.setText('')
  const icon = document.createElement('div')
  icon.append(createSvgIcon('M4 4.5h16v11.5h-9.5L6 20v-4H4zM8 8.5h8M8 12h5'))
  chatButton.button.append(icon)
  chatButton.button.ariaLabel = 'Chat'
  chatButton.onClick(() => void togglePanel('chat', true))
  return chatButton
}
