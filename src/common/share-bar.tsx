import { Component } from 'preact'
import { settings } from '../tools/settings'
import { later } from '../view/later'
import { copyText } from './copy-text'

interface ShareBarProps {
  /** The page that opens what is shared. */
  baseUrl: string
  type: 'product' | 'event'
  id: string
}

/** The address at which a merchant's page opens a product or an event. */
export function getShareLink({ baseUrl, type, id }: ShareBarProps): string {
  return `${baseUrl}?${type}-id=${id}`
}

export class ShareBar extends Component<ShareBarProps> {
  private wasCopied = false

  private copy(link: string) {
    this.wasCopied = copyText(link)
    later(2000, () => {
      this.wasCopied = false
    })
  }

  render(props: ShareBarProps) {
    const link = getShareLink(props)
    const shared = encodeURIComponent(link)
    const iconClass = 'pm-icon-button pm-primary-alt-color pm-hoverable-link'
    return (
      <div class="share-bar">
        <span class="pm-primary-alt-color">Share on:</span>
        <a
          class={iconClass}
          href={settings.facebookShare + shared}
          target="_blank"
          rel="noopener"
          aria-label={`Share ${props.type} on Facebook`}
        >
          <i class="fa fa-facebook" />
        </a>
        <a
          class={iconClass}
          href={settings.twitterShare + shared}
          target="_blank"
          rel="noopener"
          aria-label={`Share ${props.type} on Twitter`}
        >
          <i class="fa fa-twitter" />
        </a>
        <button
          type="button"
          class={iconClass}
          aria-label={`Copy link to the ${props.type} to clipboard`}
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
