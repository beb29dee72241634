import { Component, createRef } from 'preact'
import { NotLoaded } from '../pieces/not-loaded'
import { PlaceholderPage } from '../pieces/placeholder-page'
import { Skeleton } from '../pieces/skeleton'
import { ChatMessage } from './chat-message'
import { chatStore } from './chat-store'

/** The messages of the conversation, scrolled to the newest. */
export class Conversation extends Component {
  private readonly log = createRef<HTMLDivElement>()
  private shownCount?: number

  /**
   * The style sheet keeps the list at its end, so new messages would jump into view. Instead, the
   * list is moved back by their height, and then scrolls down smoothly.
   */
  override getSnapshotBeforeUpdate() {
    return this.log.current?.scrollHeight ?? 0
  }

  override componentDidUpdate(_props: object, _state: object, heightBefore: number) {
    const { log, shownCount } = this
    const { messages } = chatStore().conversation ?? {}
    this.shownCount = messages?.length
    if (!log.current || shownCount === undefined || shownCount === this.shownCount) return
    const grown = log.current.scrollHeight - heightBefore
    log.current.scrollBy({ top: -grown, behavior: 'instant' })
    // Products get higher while they load, and smooth scrolling would stop at the former end.
    const areProducts = messages?.slice(shownCount).some(({ container }) => container)
    log.current.scrollTo({ top: 0, behavior: areProducts ? 'instant' : 'auto' })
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
      // Screen readers announce new messages only, and not that the old ones are a minute older.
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
