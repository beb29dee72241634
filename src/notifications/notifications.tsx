import { Component, createRef } from 'preact'
import { orvix } from '../client/orvix'
import type { MerchantMessageRecord } from '../client/records/merchant'
import { NotLoaded } from '../pieces/not-loaded'
import { PlaceholderPage } from '../pieces/placeholder-page'
import { recoverFocus } from '../pieces/recover-focus'
import { Skeleton } from '../pieces/skeleton'
import { SkippableScroller } from '../pieces/skippable-scroller'
import { SpinnerIcon } from '../pieces/spinner'
import { Notification, type OnButtonClick } from './notification'

interface NotificationsProps {
  merchantId: string
  onActionsClick?: OnButtonClick
}

const PAGE_SIZE = 30

/**
 * The notifications of a store, the newest first. Needs the store's id as its `key`, because each list is
 * made for a single store.
 */
export class Notifications extends Component<NotificationsProps> {
  private readonly messages = new SkippableScroller(
    orvix().merchants.getMessages(this.props.merchantId),
    page => page?.messages,
    0,
    PAGE_SIZE,
  )
  private readonly list = createRef<HTMLDivElement>()
  /** How many notifications there were when the shopper tapped on "Load More...". */
  private previousCount = 0

  override componentWillMount() {
    void this.messages.fetchResults()
  }

  /** Moves the focus to the first new notification, because "Load More..." is gone when all are loaded. */
  override componentDidUpdate() {
    if (!this.previousCount || this.messages.isCallInProgress()) return
    recoverFocus(this.list.current?.querySelectorAll('article')[this.previousCount])
    this.previousCount = 0
  }

  private readonly loadMore = () => {
    this.previousCount = this.messages.getResults().length
    void this.messages.tryAgain()
  }

  render({ onActionsClick }: NotificationsProps) {
    const { messages } = this
    if (!messages.hasResults()) return this.renderPlaceholder()
    const { current, old } = orvix().merchants.getSortedMessages([...messages.getResults()])
    return (
      <div ref={this.list} class="notifications">
        {current.length > 0 && <h2 class="pm-unseen">What’s new</h2>}
        {sortNewestFirst(current).map(message => (
          <Notification notification={message} onActionsClick={onActionsClick} />
        ))}
        {old.length > 0 && <h2>Old Notifications</h2>}
        {sortNewestFirst(old).map(message => (
          <Notification notification={message} />
        ))}
        {messages.hasFailed() && (
          <p role="alert">The rest didn’t load. Your connection may be weak.</p>
        )}
        {(messages.hasMoreResults() || messages.hasFailed() || messages.isCallInProgress()) && (
          <button
            type="button"
            class="notifications-more button-pellmora-outline"
            aria-busy={messages.isCallInProgress()}
            onClick={this.loadMore}
          >
            {messages.isCallInProgress() && <SpinnerIcon />}
            {messages.hasFailed() ? 'Try again' : 'Load More...'}
          </button>
        )}
      </div>
    )
  }

  private renderPlaceholder() {
    const { messages } = this
    if (messages.isCallInProgress())
      return (
        <div class="notifications waiting">
          <Skeleton lines={['60%', '30%', '100%']} />
        </div>
      )
    if (messages.hasFailed())
      return (
        <NotLoaded
          title="The notifications didn’t load"
          reason={messages.getFailureText()}
          onRetry={this.loadMore}
        />
      )
    return (
      <PlaceholderPage
        icon="fa-bell"
        title="No Notifications"
        subTitle="Please check back later."
      />
    )
  }
}

function sortNewestFirst(messages: MerchantMessageRecord[]): MerchantMessageRecord[] {
  const timeOf = ({ start_date }: MerchantMessageRecord) => Date.parse(start_date ?? '') || 0
  return messages.sort((a, b) => timeOf(b) - timeOf(a))
}
