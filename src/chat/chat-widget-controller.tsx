import { BaseWidgetController } from '../common/base-widget-controller'
import { closeOnEscape } from '../common/close-on-escape'
import { hideUntilShopperIsKnown } from '../common/hide-until-shopper-is-known'
import { customerStore } from '../models/customer-store'
import { WidgetHeader } from '../pieces/widget-header'
import { CartAnnouncer } from '../store-front/cart-announcer'
import { showCartErrors } from '../store-front/show-cart-errors'
import { inBackground } from '../tools/in-background'
import { Outlet } from '../view/outlet'
import { Router } from '../view/router'
import { chatStore } from './chat-store'
import { ConversationPage } from './conversation-page'
import { MessageStorePage } from './message-store-page'

/** The merchant's page gets the conversation at most once in this time. */
const SEND_INTERVAL_MS = 100

interface ChatScreens {
  /** The page's only screen: the chat or the email form. */
  widget: { merchant_id: string }
}

/** The chat with a store on a merchant's page, or a form that sends the store an email. */
export class ChatWidgetController extends BaseWidgetController<'Chat'> {
  override readonly router = new Router<ChatScreens>({
    widget: {
      url: '/widget/:merchant_id/conversation',
      view: ({ merchant_id }) => this.chatOrEmailForm(merchant_id),
    },
  })

  private sendTimer?: ReturnType<typeof setTimeout>

  override start() {
    super.start()
    closeOnEscape(this.close)
    const chat = chatStore()
    chat.waitUntilShown()
    // When the chat's panel opens, it sends `opened`. This message is missing if the panel has opened before
    // this page had loaded, or if the merchant's page shows the chat in its own way. Then the focus or the
    // pointer in this page tells that the shopper sees the chat.
    const show = () => this.panelOpened()
    for (const event of ['focus', 'pointerover']) addEventListener(event, show)
    const updateConversation = () => chat.initialize(this.getCustomerId(), this.getMerchantId())
    customerStore().onCustomerChange(updateConversation)
    this.router.onRouteChange(updateConversation)
    chat.onConversationChange(this.sendConversationToSite)
    showCartErrors()
    hideUntilShopperIsKnown(() => Boolean(customerStore().getCustomer()))
    this.notifyReady()
  }

  protected override panelOpened() {
    chatStore().show()
  }

  protected override initializationParamsSet() {
    if (!this.getWidgetParam('in_panel') || document.hasFocus()) chatStore().show()
  }

  getCustomerId() {
    return customerStore().getCustomer()?.customer_id
  }

  getMerchantId() {
    const { merchant_id } = (this.router.current?.params ?? {}) as Partial<ChatScreens['widget']>
    return merchant_id
  }

  /**
   * Sends the whole conversation to the merchant's page after a change. If many messages arrive at once, the
   * conversation is sent only once.
   */
  private readonly sendConversationToSite = () => {
    this.sendTimer ??= setTimeout(() => {
      this.sendTimer = undefined
      const { conversation } = chatStore()
      if (conversation) inBackground(this.makeCall('conversationChange', conversation))
    }, SEND_INTERVAL_MS)
  }

  private readonly close = () => void inBackground(this.makeCall('closeUs'))
  private readonly goToLogin = () => void inBackground(this.makeCall('goToLogin'))

  override view() {
    return (
      <div class="pm-screen">
        <WidgetHeader merchantName="Chat" onClose={this.close} />
        <Outlet router={this.router} />
        {/* The store's messages may contain products, which the shopper can put into the cart. */}
        <CartAnnouncer />
      </div>
    )
  }

  /** If a store offers chat and email, signed-in shoppers get the chat, and guests the form for an email. */
  private chatOrEmailForm(merchantId: string) {
    const canChat = this.getWidgetParam('allow_chat_contact')
    const canWrite = this.getWidgetParam('allow_email_contact')
    const customerId = this.getCustomerId()
    if (canChat && (customerId || !canWrite))
      return (
        <ConversationPage
          customerId={customerId}
          merchantId={merchantId}
          onGoToLogin={this.goToLogin}
        />
      )
    if (!canWrite) return null
    return (
      <MessageStorePage merchantId={merchantId} allowChat={canChat} onGoToLogin={this.goToLogin} />
    )
  }
}
