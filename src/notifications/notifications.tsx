/*
 * Loads a store's notifications page by page and draws them in two groups, current and old.
 * `messagePages` holds the results and the state of the call; each render sorts them afresh and
 * picks a placeholder, the list, or the list with an alert. A tap on the button notes how many
 * results there were and asks for more. Once the call has ended, `componentDidUpdate` uses that
 * number to find the first new card and focus it.
 */
import { Component, createRef } from 'preact'
import { orvix } from '../client/orvix'
import type { MerchantMessageRecord } from '../client/records/merchant'
import { NotLoaded } from '../pieces/not-loaded'
import { PlaceholderPage } from '../pieces/placeholder-page'
import { recoverFocus } from '../pieces/recover-focus'
import { RefreshableList } from '../pieces/refreshable-list'
import { Skeleton } from '../pieces/skeleton'
import { SpinnerIcon } from '../pieces/spinner'
import { reloadAfterReopening } from '../tools/reopenings'
import { NotificationCard, type OnActionsClick } from './notification-card'

interface NotificationsProps {
  merchantId: string
  onActionsClick?: OnActionsClick
}

const PAGE_SIZE = 30

/**
 * The notifications of a store, the newest first. The list ignores a later change of `merchantId`, so it needs
 * the store's id as its `key`.
 */
export class Notifications extends Component<NotificationsProps> {
  private readonly messagePages = new RefreshableList(
    orvix().merchants.getMessages(this.props.merchantId),
    page => page?.messages,
    0,
    PAGE_SIZE,
  )
  private readonly reloadIfReopened = reloadAfterReopening(() => this.messagePages.refresh())
  private readonly list = createRef<HTMLDivElement>()
  /** How many notifications the list had when the shopper tapped on "Load More...". */
  private countBeforeLoadMore = 0

  override componentWillMount() {
    void this.messagePages.fetchResults()
  }

  override componentDidUpdate() {
    // While a call runs, the new results aren't there yet. Going on would look for the first new
    // card too early and reset the count before it is of use.
    if (this.messagePages.isCallInProgress()) return
    // Zero means that no focus has to move. It is also zero after a retry from the placeholder,
    // where no list was shown before.
    if (this.countBeforeLoadMore) this.focusFirstNew()
    this.reloadIfReopened()
  }

  /** Moves the focus to the first new notification, because "Load More..." is gone when all are loaded. */
  private focusFirstNew() {
    const { current, old } = this.sortMessages()
    const earlier = this.messagePages.getResults().slice(0, this.countBeforeLoadMore)
    // The index counts in the order in which the cards are drawn, so it fits the `article`
    // elements. With 30 earlier results, 4 of them current, a new current one that sorts last in
    // its group has index 4. If the call failed, nothing is new: the index is -1 and the element
    // undefined.
    const firstNew = [...current, ...old].findIndex(message => !earlier.includes(message))
    recoverFocus(this.list.current?.querySelectorAll('article')[firstNew])
    this.countBeforeLoadMore = 0
  }

  /**
   * Serves “Load More...” and both retry buttons. The count has to be taken before the call, which
   * may add results.
   */
  private readonly loadMore = () => {
    this.countBeforeLoadMore = this.messagePages.getResults().length
    void this.messagePages.tryAgain()
  }

  /** Returns the notifications in the order of the list: first all current ones, then the old ones. */
  private sortMessages() {
    // Sorting works on a copy, because `focusFirstNew` needs the results in the order of loading
    // to cut off the earlier ones.
    const messages = [...this.messagePages.getResults()]
    const { current, old } = orvix().merchants.getSortedMessages(messages)
    return { current: sortNewestFirst(current), old: sortNewestFirst(old) }
  }

  render({ onActionsClick }: NotificationsProps) {
    const { messagePages } = this
    if (!messagePages.hasResults()) return this.renderPlaceholder()
    const { current, old } = this.sortMessages()
    return (
      <div ref={this.list} class="notifications">
        {current.length > 0 && <h2 class="pm-unseen">What’s new</h2>}
        {current.map(message => (
          <NotificationCard notification={message} onActionsClick={onActionsClick} />
        ))}
        {old.length > 0 && <h2>Old Notifications</h2>}
        {old.map(message => (
          <NotificationCard notification={message} />
        ))}
        {messagePages.hasFailed() && (
          <p role="alert">The rest didn’t load. Your connection may be weak.</p>
        )}
        {(messagePages.hasMoreResults() ||
          messagePages.hasFailed() ||
          messagePages.isCallInProgress()) && (
          <button
            type="button"
            class="notifications-more button-pellmora-outline"
            aria-busy={messagePages.isCallInProgress()}
            onClick={this.loadMore}
          >
            {messagePages.isCallInProgress() && <SpinnerIcon />}
            {messagePages.hasFailed() ? 'Try again' : 'Load More...'}
          </button>
        )}
      </div>
    )
  }

  private renderPlaceholder() {
    const { messagePages } = this
    // The running call is checked before the failure, and “No Notifications” comes last: it may
    // only be said when a call has ended without an error and without results.
    if (messagePages.isCallInProgress())
      return (
        <div class="notifications waiting">
          <Skeleton lines={['60%', '30%', '100%']} />
        </div>
      )
    if (messagePages.hasFailed())
      return (
        <NotLoaded
          title="The notifications didn’t load"
          reason={messagePages.getFailureText()}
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
  // A missing or unreadable date gives NaN, which would make the comparison meaningless. As 0 it
  // counts as 1970, so such a notification sorts below those with later dates.
  const timeOf = ({ start_date }: MerchantMessageRecord) => Date.parse(start_date ?? '') || 0
  return messages.sort((a, b) => timeOf(b) - timeOf(a))
}
