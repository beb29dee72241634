import { BaseWidgetController } from '../common/base-widget-controller'
import { closeOnEscape } from '../common/close-on-escape'
import { customerStore } from '../models/customer-store'
import { WidgetHeader } from '../pieces/widget-header'
import { CartAnnouncer } from '../store-front/cart-announcer'
import { showCartRefusals } from '../store-front/show-cart-refusals'
import { inBackground } from '../tools/in-background'
import { Outlet } from '../view/outlet'
import { States } from '../view/states'
import { chatStore } from './chat-store'
import { ConversationPage } from './conversation-page'
import { MessageStorePage } from './message-store-page'

/** Between two reports to the merchant's page, in ms. */
const REPORTS_APART = 100

interface ChatStates {
  widget: { merchant_id: string }
}

/** The chat with a store, or a letter to it, on a merchant's page. */
export class ChatWidgetController extends BaseWidgetController<'Chat'> {
  override readonly states = new States<ChatStates>({
    widget: {
      url: '/widget/:merchant_id/conversation',
      view: ({ merchant_id }) => this.wayToStore(merchant_id),
    },
  })

  private nextReport?: ReturnType<typeof setTimeout>

  override start() {
    super.start()
    closeOnEscape(this.close)
    const chat = chatStore()
    const follow = () => chat.initialize(this.getCustomerId(), this.getMerchantId())
    customerStore().onCustomerChange(follow)
    this.states.onRouteChange(follow)
    chat.onConversationChange(this.report)
    showCartRefusals()
    this.notifyReady()
  }

  getCustomerId() {
    return customerStore().getCustomer()?.customer_id
  }

  getMerchantId() {
    const { merchant_id } = (this.states.current?.params ?? {}) as Partial<ChatStates['widget']>
    return merchant_id
  }

  /** All that was said goes along: in a flood of messages, not with each of them. */
  private readonly report = () => {
    this.nextReport ??= setTimeout(() => {
      this.nextReport = undefined
      const { conversation } = chatStore()
      if (conversation) inBackground(this.makeCall('conversationChange', conversation))
    }, REPORTS_APART)
  }

  private readonly close = () => void inBackground(this.makeCall('closeUs'))
  private readonly goToLogin = () => void inBackground(this.makeCall('goToLogin'))

  override view() {
    return (
      <div class="pm-screen">
        <WidgetHeader merchantName="Chat" onClose={this.close} />
        <Outlet states={this.states} />
        {/* The store may answer with bottles. */}
        <CartAnnouncer />
      </div>
    )
  }

  /** A store that takes both talks to those whom it knows. */
  private wayToStore(merchantId: string) {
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
