import { Component } from 'preact'
import { PlaceholderPage } from '../pieces/placeholder-page'
import { ChatInput } from './chat-input'
import { chatStore } from './chat-store'
import { Conversation } from './conversation'

interface ConversationPageProps {
  /** The `customer_id` of the signed-in shopper: their `id` is unknown to the chat. Undefined for a guest. */
  customerId?: string
  merchantId?: string
  onGoToLogin(): void
}

/**
 * The chat between a shopper and a store. Its parent needs the class `pm-screen`, so that the messages scroll
 * and the input stays at the lower end.
 */
export class ConversationPage extends Component<ConversationPageProps> {
  override componentDidMount() {
    this.updateConversation()
  }

  override componentDidUpdate() {
    this.updateConversation()
  }

  /** Changes the conversation if the page gets another shopper or another store. */
  private updateConversation() {
    const { customerId, merchantId } = this.props
    chatStore().initialize(customerId, merchantId)
  }

  render({ customerId, onGoToLogin }: ConversationPageProps) {
    if (customerId)
      return (
        <>
          <Conversation />
          <ChatInput />
        </>
      )
    return (
      <div class="pm-content">
        <PlaceholderPage
          icon="fa-comments"
          title="Tell Us Who You Are"
          subTitle="You need to log in before using the chat"
          buttonText="Log In / Sign Up"
          onButtonClick={onGoToLogin}
        />
      </div>
    )
  }
}
