import { Component, type ComponentChildren, createRef, toChildArray } from 'preact'
import { runLater } from '../view/run-later'
import { ScrollButton } from './scroll-button'

interface SlidesProps {
  children: ComponentChildren
  /** What the slides are about, for screen readers. Slides without a label are promotions. */
  label?: string
  /** The index of the slide to begin with. */
  firstIndex?: number
  /** How long a slide shows before the next one. The slides stop changing when the shopper touches them. */
  advanceEveryMs?: number
  /** Called when the shopper has touched the slides or used an arrow, and the slides have stopped moving. */
  onInteractionEnd?(currentIndex: number): void
}

/** Slides that haven't moved for this time count as stopped. */
const STANDSTILL_MS = 100

/**
 * Shows pictures or other content one at a time. The browser's own scrolling moves the slides, so that swipes
 * feel familiar, and a vertical swipe scrolls the page.
 */
export class Slides extends Component<SlidesProps> {
  private currentIndex = this.props.firstIndex ?? 0
  /** The element that scrolls. It has all slides side by side. */
  private readonly strip = createRef<HTMLDivElement>()
  /** Notices when a slide gets another size, for example because its picture has loaded. */
  private readonly sizeObserver = new ResizeObserver(() => this.fitStripToSlide())
  private lastStripWidth = 0
  private slideAtLastFit?: Element
  /** True while a script, and not the shopper, scrolls the slides. */
  private isScrolledByScript = false
  /** Whether `onInteractionEnd` must be called when the slides have stopped. */
  private mustReportInteraction = false
  private announcement = ''
  private stopAdvance = () => {}
  private cancelStandstillTimer = () => {}

  override componentDidMount() {
    const strip = this.strip.current!
    // These listeners aren't props in `render`, because the whole page is drawn again after each event that
    // Preact handles (see `redraw`): that would be many times during a swipe.
    strip.addEventListener('scroll', this.onScroll, { passive: true })
    strip.addEventListener('touchstart', this.onTouchStart, { passive: true })
    strip.addEventListener('touchend', this.onTouchEnd, { passive: true })
    this.scheduleAdvance()
  }

  override componentDidUpdate() {
    if (this.currentSlide !== this.slideAtLastFit) this.fitStripToSlide()
  }

  override componentWillUnmount() {
    this.stopAdvance()
    this.cancelStandstillTimer()
    this.sizeObserver.disconnect()
  }

  private scheduleAdvance() {
    const { advanceEveryMs } = this.props
    if (!advanceEveryMs) return
    this.stopAdvance = runLater(advanceEveryMs, () => {
      this.scheduleAdvance()
      if (!this.mustNotAdvance()) this.show(this.currentIndex + 1)
    })
  }

  /**
   * Slides don't move by themselves while the pointer or the focus is on them, nor for shoppers who prefer
   * reduced motion.
   */
  private mustNotAdvance() {
    return (
      matchMedia('(prefers-reduced-motion: reduce)').matches ||
      this.strip.current!.parentElement!.matches(':hover, :focus-within')
    )
  }

  /** Shows the next slide (1) or the previous one (-1), after a tap on an arrow. */
  private showNeighbor(by: number) {
    this.stopAdvance()
    this.mustReportInteraction = true
    this.show(this.currentIndex + by)
    this.announcement = this.positionText(this.currentIndex)
  }

  /** After the last slide comes the first. */
  private show(index: number) {
    const { children } = this.strip.current!
    if (!children.length) return
    this.currentIndex = (index + children.length) % children.length
    this.isScrolledByScript = true
    this.strip.current!.scrollTo({ left: this.currentSlide!.offsetLeft })
    this.reportWhenStopped()
  }

  private readonly onTouchStart = () => {
    this.stopAdvance()
    this.cancelStandstillTimer()
    this.isScrolledByScript = false
    this.mustReportInteraction = false
  }

  private readonly onTouchEnd = () => {
    this.mustReportInteraction = true
    this.reportWhenStopped()
  }

  /** When the slides have stopped, calls `onInteractionEnd` if the shopper has touched them or an arrow. */
  private reportWhenStopped() {
    this.cancelStandstillTimer()
    this.cancelStandstillTimer = runLater(STANDSTILL_MS, () => {
      if (this.mustReportInteraction) this.props.onInteractionEnd?.(this.currentIndex)
      this.mustReportInteraction = false
    })
  }

  /** A swipe changes the current slide. Slides that a script scrolls past don't become current. */
  private readonly onScroll = () => {
    // The last scroll event can arrive after the slides were removed.
    if (!this.strip.current) return
    this.reportWhenStopped()
    const { scrollLeft, clientWidth } = this.strip.current
    const nearest = Math.round(scrollLeft / clientWidth)
    if (nearest === this.currentIndex) this.isScrolledByScript = false
    if (this.isScrolledByScript || !clientWidth) return
    this.currentIndex = nearest
    this.forceUpdate()
  }

  /** Makes the strip as high as the current slide. After a change of width, scrolls back to that slide. */
  private fitStripToSlide() {
    const strip = this.strip.current!
    const { clientWidth } = strip
    const isResized = clientWidth !== this.lastStripWidth
    this.lastStripWidth = clientWidth
    // In a hidden screen the width is 0. When the screen shows, the width changes, and this method runs again.
    if (!clientWidth || !this.currentSlide) return
    this.slideAtLastFit = this.currentSlide
    // `offsetHeight` is rounded, and would move the content below by a fraction of a pixel.
    strip.style.height = getComputedStyle(this.currentSlide).height
    if (!isResized) return
    this.isScrolledByScript = false
    strip.scrollTo({ left: this.currentSlide.offsetLeft, behavior: 'instant' })
  }

  private get currentSlide() {
    return this.strip.current!.children[this.currentIndex] as HTMLElement | undefined
  }

  private readonly observeSize = (slide: HTMLElement | null) => {
    if (slide) this.sizeObserver.observe(slide)
  }

  private positionText(index: number) {
    return `${index + 1} of ${toChildArray(this.props.children).length}`
  }

  render({ children, label }: SlidesProps) {
    const slides = toChildArray(children)
    return (
      <section class="pm-slides" aria-roledescription="carousel" aria-label={label || 'Promotions'}>
        {slides.length > 1 && (
          <>
            <ScrollButton
              isBack
              label="Switch to Previous Item"
              onTap={() => this.showNeighbor(-1)}
            />
            <ScrollButton label="Switch to Next Item" onTap={() => this.showNeighbor(1)} />
          </>
        )}
        <span class="pm-unseen" role="status">
          {this.announcement}
        </span>
        <div ref={this.strip} class="pm-slide-strip">
          {slides.map((slide, index) => (
            // biome-ignore lint/a11y/useSemanticElements: the rule suggests a <fieldset>, which is only for form fields
            <div
              ref={this.observeSize}
              class={`pm-slide-item-container ${index === this.currentIndex ? 'pm-active-slide-item' : ''}`}
              role="group"
              aria-roledescription="slide"
              aria-label={this.positionText(index)}
              inert={index !== this.currentIndex}
            >
              {slide}
            </div>
          ))}
        </div>
        {slides.length > 1 && (
          <div class="pm-page-dots" aria-hidden="true">
            {slides.map((_, index) => (
              <i class={`pm-page-dot ${index === this.currentIndex ? 'active' : ''}`} />
            ))}
          </div>
        )}
      </section>
    )
  }
}
