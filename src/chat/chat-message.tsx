import type { ChatMessageRecord } from '../client/records/chat'
import { lazyView } from '../pieces/lazy-view'
import { TimeAgo } from '../pieces/time-ago'

/** Few stores recommend products in a chat, so the script of this view loads only when it is needed. */
const RecommendedProducts = lazyView(
  async () => (await import('../products/containers/container-view')).ContainerView,
)

export function ChatMessage({ message }: { message: ChatMessageRecord }) {
  const { content, container, message_time, mine } = message
  const sideClass = mine ? 'mine' : ''
  const senderAndTime = (
    <>
      <span class="pm-unseen">{mine ? 'You' : 'The store'}</span>
      {message_time && <TimeAgo time={message_time} />}
    </>
  )
  return (
    <>
      {content && (
        <li class={`chat-message ${mine ? 'mine' : 'pm-primary-background'}`}>
          {senderAndTime}
          <p>{content}</p>
        </li>
      )}
      {container && (
        // Screen readers don't announce these products: all their prices and buttons would be too much.
        <li
          class={`chat-message chat-container pm-primary-background ${sideClass}`}
          aria-live="off"
        >
          {senderAndTime}
          <RecommendedProducts container={container} />
        </li>
      )}
    </>
  )
}
