import type { ChatMessageRecord } from '../client/records/chat'
import { lateView } from '../pieces/late-view'
import { TimeAgo } from '../pieces/time-ago'

/** Few stores answer with bottles. */
const ContainerView = lateView(
  async () => (await import('../products/containers/container-view')).ContainerView,
)

export function ChatMessage({ message }: { message: ChatMessageRecord }) {
  const { content, container, message_time, mine } = message
  const side = mine ? 'mine' : ''
  const about = (
    <>
      <span class="pm-unseen">{mine ? 'You' : 'The store'}</span>
      {message_time && <TimeAgo time={message_time} />}
    </>
  )
  return (
    <>
      {content && (
        <li class={`chat-message ${mine ? 'mine' : 'pm-primary-background'}`}>
          {about}
          <p>{content}</p>
        </li>
      )}
      {container && (
        // Prices and buttons of six bottles are too much to be read out at once.
        <li class={`chat-message chat-container pm-primary-background ${side}`} aria-live="off">
          {about}
          <ContainerView container={container} />
        </li>
      )}
    </>
  )
}
