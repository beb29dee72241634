/*
 * Draws a store's banners as slides that advance by themselves, or one fixed banner if
 * `staticImage` is given. Each banner is a button: a tap sends an event ping and then performs the
 * banner's own actions. All pings go through `report`, which sends them in the background, so
 * neither drawing nor a tap waits for them.
 */
import { Component } from 'preact'
import type { PromoBannerRecord } from '../../client/records/search'
import { actionsService } from '../../common/actions-service'
import { usageStatistics } from '../../common/send-ping-service'
import { Picture } from '../../pieces/picture'
import { Slides } from '../../pieces/slides'
import { inBackground } from '../../tools/in-background'
import { safeUrl } from '../../tools/safe-url'

interface PromoBannersProps {
  banners: readonly PromoBannerRecord[]
  firstIndex?: number
  /** The index of a banner. If it is given, only this banner shows, and nothing slides. */
  staticImage?: number
  merchantId?: string
}

const NEXT_SLIDE_AFTER_MS = 3000

/** A slide show of a store's banners. Reports the first banner, and those that shoppers swipe to or tap. */
export class PromoBanners extends Component<PromoBannersProps> {
  /**
   * The banner of the last reported swipe. It is undefined until the first one, so a swipe that
   * ends on the opening banner is still reported.
   */
  private lastReportedIndex?: number

  override componentDidMount() {
    const { firstIndex = 0, staticImage } = this.props
    // A fixed banner sends no `banner_seen`, only its taps.
    if (staticImage === undefined) this.report('banner_seen', firstIndex)
  }

  private report(event: 'banner_seen' | 'banner_swiped' | 'banner_click', index: number) {
    const { banners, merchantId } = this.props
    // The ping gets a copy, so the merchant's id never ends up in the banner record itself.
    // Without an id, nothing is added.
    const banner = { ...banners[index], ...(merchantId && { merchant_id: merchantId }) }
    inBackground(usageStatistics().sendEventPing(event, banner))
  }

  private readonly reportSwipe = (shownIndex: number) => {
    // Swipes that end on banners 2, 2 and 0 send two pings, for 2 and for 0.
    if (shownIndex === this.lastReportedIndex) return
    this.lastReportedIndex = shownIndex
    this.report('banner_swiped', shownIndex)
  }

  render({ banners, firstIndex, staticImage }: PromoBannersProps) {
    // An index beyond the end wraps around: 7 with 3 banners shows banner 1. With no banners the
    // remainder is NaN, which finds no banner, so `renderBanner` returns null.
    if (staticImage !== undefined) return this.renderBanner(staticImage % banners.length)
    return (
      <Slides
        firstIndex={firstIndex}
        advanceEveryMs={NEXT_SLIDE_AFTER_MS}
        onInteractionEnd={this.reportSwipe}
      >
        {banners.map((_, index) => this.renderBanner(index))}
      </Slides>
    )
  }

  private renderBanner(index: number) {
    const banner = this.props.banners[index]
    if (!banner) return null
    return (
      <button
        key={index}
        type="button"
        class="promo-banner"
        onClick={() => {
          // The tap is reported before the actions start, because they may open another page.
          this.report('banner_click', index)
          inBackground(actionsService().performActions(banner.actions))
        }}
      >
        <Picture src={safeUrl(banner.image_url)} alt="See the promotion" />
      </button>
    )
  }
}
