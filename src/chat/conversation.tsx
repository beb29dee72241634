import { Component, createRef } from 'preact'
import { NotLoaded } from '../pieces/not-loaded'
import { PlaceholderPage } from '../pieces/placeholder-page'
import { Skeleton } from '../pieces/skeleton'
import { ChatMessage } from './chat-message'
import { chatStore } from './chat-store'

/** What was said so far, with the newest in sight. */
export class Conversation extends Component {
  private readonly log = createRef<HTMLDivElement>()
  private length?: number

  /** Its sheet keeps the end in sight; what is new there comes gliding. */
  override getSnapshotBeforeUpdate() {
    return this.log.current?.scrollHeight ?? 0
  }

  override componentDidUpdate(_props: object, _state: object, heightBefore: number) {
    const { log, length } = this
    const { messages } = chatStore().conversation ?? {}
    this.length = messages?.length
    if (!log.current || length === undefined || length === this.length) return
    const grown = log.current.scrollHeight - heightBefore
    log.current.scrollBy({ top: -grown, behavior: 'instant' })
    // Bottles get higher once they are there, and a browser would still glide to where the end was.
    const areBottles = messages?.slice(length).some(({ container }) => container)
    log.current.scrollTo({ top: 0, behavior: areBottles ? 'instant' : 'auto' })
  }

  render() {
    const { conversation, problem } = chatStore()
    if (!conversation)
      return (
        <div class="pm-content">
          {problem ? (
            <NotLoaded
              title="The chat didn’t load"
              reason={problem}
              onRetry={() => chatStore().tryAgain()}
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
      // Only new messages are read out, not how long ago the old ones were.
      <div
        ref={this.log}
        class="pm-content chat-log"
        role="log"
        aria-label="Conversation"
        aria-relevant="additions"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: arrow keys scroll it
        tabIndex={0}
      >
        {messages.length ? (
          <ol class="conversation">
            {messages.map((message, place) => (
              <ChatMessage key={place} message={message} />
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
