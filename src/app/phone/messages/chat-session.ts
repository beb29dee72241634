import { chatStore } from '../../../chat/chat-store'
import { customerService } from '../../../shopper/customer-service'
import { lazyService } from '../../../tools/lazy-service'
import { currentStore } from '../current-store'

/**
 * Keeps the chat connected while the shopper looks at other screens, so that messages still arrive and are
 * sent. The chat ends when the shopper signs out or changes to another store.
 */
class ChatSession {
  private participants = this.shopperAndStore

  constructor() {
    const endIfChanged = () => {
      const { customerId, merchantId } = this.shopperAndStore
      const { participants: before } = this
      if (customerId === before.customerId && merchantId === before.merchantId) return
      chatStore().initialize()
    }
    customerService().onChange(endIfChanged)
    currentStore().onChange(endIfChanged)
  }

  /** Called when the chat's screen is drawn: from then on, the chat is between this shopper and this store. */
  rememberParticipants() {
    this.participants = this.shopperAndStore
    return this.participants
  }

  private get shopperAndStore() {
    return {
      customerId: customerService().getCustomer()?.customer_id,
      merchantId: currentStore().merchant.id,
    }
  }
}

export const chatSession = lazyService(() => new ChatSession())
