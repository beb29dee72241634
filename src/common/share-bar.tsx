/*
 * Builds one link from the merchant's page and the item's type and id, and offers it to two social
 * networks and to the clipboard. Each render works out the link again and gives the same text to
 * all three controls. Copying sets a flag that shows a short note, and a timer clears the flag two
 * seconds later.
 */
import { Component } from 'preact'
import { settings } from '../tools/settings'
import { storeUrlWithParams } from '../tools/store-page-url'
import { runLater } from '../view/run-later'
import { copyText } from './copy-text'

interface ShareBarProps {
  /** The merchant's page that shows the product or the event. */
  baseUrl: string
  type: 'product' | 'event'
  id: string
}

/** Shares a link to a product or an event on a merchant's page. */
export class ShareBar extends Component<ShareBarProps> {
  private wasCopied = false

  private copy(link: string) {
    this.wasCopied = copyText(link)
    runLater(2000, () => {
      this.wasCopied = false
    })
  }

  render({ baseUrl, type, id }: ShareBarProps) {
    // For type `product` and id `42`, this adds the parameter `product-id=42`.
    const link = storeUrlWithParams(baseUrl, { [`${type}-id`]: id })
    if (!link) return null
    // The link has its own `?` and perhaps `&`. Without the encoding, the sharing site would take
    // what follows an `&` for a parameter of its own URL.
    const encodedLink = encodeURIComponent(link)
    const iconClass = 'pm-icon-button pm-primary-alt-color pm-hoverable-link'
    return (
      <div class="share-bar">
        <span class="pm-primary-alt-color">Share on:</span>
        <a
          class={iconClass}
          href={settings.facebookShare + encodedLink}
          target="_blank"
          rel="noopener"
          aria-label={`Share ${type} on Facebook`}
        >
          <i class="fa fa-facebook" />
        </a>
        <a
          class={iconClass}
          href={settings.twitterShare + encodedLink}
          target="_blank"
          rel="noopener"
          aria-label={`Share ${type} on Twitter`}
        >
          <i class="fa fa-twitter" />
        </a>
        <button
          type="button"
          class={iconClass}
          aria-label={`Copy link to the ${type} to clipboard`}
          onClick={() => this.copy(link)}
        >
          <i class="fa fa-link" />
        </button>
        <span class="share-bar-note" role="status">
          {this.wasCopied && 'Copied to clipboard'}
        </span>
      </div>
    )
  }
}
