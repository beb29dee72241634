import { chatStore } from '../../chat/chat-store'
import { customerService } from '../../shopper/customer-service'
import { service } from '../../tools/service'
import { currentStore } from './store-in-app'

/**
 * Who chats with whom. While she looks around in the shop the line stays open, and what she has written
 * leaves; it ends when she signs out or goes to another store.
 */
class ChatLine {
  constructor() {
    let between = this.key
    const follow = () => {
      const { key } = this
      if (key !== between) chatStore().initialize()
      between = key
    }
    customerService().onChange(follow)
    currentStore().onChange(follow)
  }

  ends() {
    return {
      customerId: customerService().getCustomer()?.customer_id,
      merchantId: currentStore().merchant.id,
    }
  }

  private get key() {
    return Object.values(this.ends()).join()
  }
}

export const chatLine = service(() => new ChatLine())
