import { chatStore } from '../../../chat/chat-store'
import { customerService } from '../../../shopper/customer-service'
import { service } from '../../../tools/service'
import { currentStore } from '../store-in-app'

/**
 * Between whom the chat is. While she looks around in the shop it stays open, and what she has written
 * leaves; it ends when she signs out or goes to another store.
 */
class ChatSession {
  private ends = this.now

  constructor() {
    const follow = () => {
      const { customerId, merchantId } = this.now
      if (customerId === this.ends.customerId && merchantId === this.ends.merchantId) return
      chatStore().initialize()
    }
    customerService().onChange(follow)
    currentStore().onChange(follow)
  }

  /** For the screen that shows it. */
  open() {
    this.ends = this.now
    return this.ends
  }

  private get now() {
    return {
      customerId: customerService().getCustomer()?.customer_id,
      merchantId: currentStore().merchant.id,
    }
  }
}

export const chatSession = service(() => new ChatSession())
