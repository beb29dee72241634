import { Component, createRef } from 'preact'
import { NotLoaded } from '../pieces/not-loaded'
import { PlaceholderPage } from '../pieces/placeholder-page'
import { Skeleton } from '../pieces/skeleton'
import { ChatMessage } from './chat-message'
import { chatStore } from './chat-store'

/** The list of the conversation's messages, which scrolls to the newest one. */
export class Conversation extends Component {
  private readonly list = createRef<HTMLDivElement>()
  private messageCount?: number

  /** Returns the list's height before the change, for `componentDidUpdate`. */
  override getSnapshotBeforeUpdate() {
    return this.list.current?.scrollHeight ?? 0
  }

  override componentDidUpdate(_props: object, _state: object, heightBefore: number) {
    const { list, messageCount } = this
    const { messages } = chatStore().conversation ?? {}
    this.messageCount = messages?.length
    if (!list.current || messageCount === undefined || messageCount === this.messageCount) return
    const addedHeight = list.current.scrollHeight - heightBefore
    // The style sheet keeps the list at its end. To scroll there smoothly, the list first moves back by the
    // height of the new message.
    list.current.scrollBy({ top: -addedHeight, behavior: 'instant' })
    // While new products load, the list gets longer. Smooth scrolling would stop at the list's former end.
    const hasNewProducts = messages?.slice(messageCount).some(({ container }) => container)
    list.current.scrollTo({ top: 0, behavior: hasNewProducts ? 'instant' : 'auto' })
  }

  render() {
    const { conversation, loadFailure } = chatStore()
    if (!conversation)
      return (
        <div class="pm-content">
          {loadFailure ? (
            <NotLoaded
              title="The chat didn’t load"
              reason={loadFailure}
              onRetry={() => chatStore().reload()}
            />
          ) : (
            <div class="conversation">
              <Skeleton lines={['60%', '75%', '40%']} />
            </div>
          )}
        </div>
      )
    const { messages = [] } = conversation
    return (
      // With "additions", screen readers announce only new messages, and not that "1 minute ago" has become
      // "2 minutes ago".
      <div
        ref={this.list}
        class="pm-content chat-log"
        role="log"
        aria-label="Conversation"
        aria-relevant="additions"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: arrow keys scroll it
        tabIndex={0}
      >
        {messages.length ? (
          <ol class="conversation">
            {messages.map((message, index) => (
              <ChatMessage key={index} message={message} />
            ))}
          </ol>
        ) : (
          <PlaceholderPage
            icon="fa-comments"
            title="Welcome"
            subTitle="Feel free to chat with us.<br>Also, try some <b>#red</b> and <b>#wine</b> and see what happens"
          />
        )}
      </div>
    )
  }
}
