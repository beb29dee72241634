import { Component, type ComponentChildren, createRef, toChildArray } from 'preact'
import { runLater } from '../view/run-later'
import { ScrollButton } from './scroll-button'

interface SlidesProps {
  /** One slide each. */
  children: ComponentChildren
  /** What they are about, for those who don't see them. */
  label?: string
  /** The slide to begin with, counted from 0. */
  first?: number
  /** Moves on after so many ms, again and again, until the shopper takes over. */
  advanceEvery?: number
  /** After a swipe or a tap anywhere on the slides: which one shows, once they are at rest. */
  onTouched?(shown: number): void
}

/** The slides are at rest when they have not moved for so many ms. */
const REST = 100

/**
 * Pictures or anything else, one at a time, as high as the one that shows. They move by the browser's
 * own scrolling: a swipe feels as it does everywhere, and an upright one scrolls the page.
 */
export class Slides extends Component<SlidesProps> {
  private shown = this.props.first ?? 0
  private readonly strip = createRef<HTMLDivElement>()
  /** Told after a layout, when it costs nothing to ask for more. */
  private readonly sizes = new ResizeObserver(() => this.fit())
  private width = 0
  private fitted?: Element
  private movesItself = false
  private wasTouched = false
  private turnedTo = ''
  private stopAdvance = () => {}
  private stopRest = () => {}

  override componentDidMount() {
    const strip = this.strip.current!
    // Not as view events: the whole page would be drawn again at every step of a swipe.
    strip.addEventListener('scroll', this.scrolled, { passive: true })
    strip.addEventListener('touchstart', this.touched, { passive: true })
    strip.addEventListener('touchend', this.released, { passive: true })
    this.advance()
  }

  override componentDidUpdate() {
    if (this.slide !== this.fitted) this.fit()
  }

  override componentWillUnmount() {
    this.stopAdvance()
    this.stopRest()
    this.sizes.disconnect()
  }

  private advance() {
    const { advanceEvery } = this.props
    if (!advanceEvery) return
    this.stopAdvance = runLater(advanceEvery, () => {
      this.advance()
      if (!this.isHeld()) this.show(this.shown + 1)
    })
  }

  /** Nothing moves away from under a pointer or the focus, or before those who want less motion. */
  private isHeld() {
    return (
      matchMedia('(prefers-reduced-motion: reduce)').matches ||
      this.strip.current!.parentElement!.matches(':hover, :focus-within')
    )
  }

  private turn(by: number) {
    this.stopAdvance()
    this.wasTouched = true
    this.show(this.shown + by)
    this.turnedTo = this.nameOf(this.shown)
  }

  /** After the last comes the first. */
  private show(index: number) {
    const { children } = this.strip.current!
    if (!children.length) return
    this.shown = (index + children.length) % children.length
    this.movesItself = true
    this.strip.current!.scrollTo({ left: this.slide!.offsetLeft })
    this.waitForRest()
  }

  private readonly touched = () => {
    this.stopAdvance()
    this.stopRest()
    this.movesItself = false
    this.wasTouched = false
  }

  private readonly released = () => {
    this.wasTouched = true
    this.waitForRest()
  }

  private waitForRest() {
    this.stopRest()
    this.stopRest = runLater(REST, () => {
      if (this.wasTouched) this.props.onTouched?.(this.shown)
      this.wasTouched = false
    })
  }

  /** What the shopper swipes to is the shown one, but not what the strip passes on its own way. */
  private readonly scrolled = () => {
    // The last event of a strip may come after it has gone.
    if (!this.strip.current) return
    this.waitForRest()
    const { scrollLeft, clientWidth } = this.strip.current
    const nearest = Math.round(scrollLeft / clientWidth)
    if (nearest === this.shown) this.movesItself = false
    if (this.movesItself || !clientWidth) return
    this.shown = nearest
    this.forceUpdate()
  }

  /** Pictures come late and windows change: the strip keeps its slide, and that one's height. */
  private fit() {
    const strip = this.strip.current!
    const { clientWidth } = strip
    // Slides of a hidden screen have no width. They move on, but only a strip that shows can scroll there.
    const isResized = clientWidth !== this.width
    this.width = clientWidth
    if (!clientWidth || !this.slide) return
    this.fitted = this.slide
    // Not its rounded height: all that stands below would move by the rest.
    strip.style.height = getComputedStyle(this.slide).height
    if (!isResized) return
    this.movesItself = false
    strip.scrollTo({ left: this.slide.offsetLeft, behavior: 'instant' })
  }

  private get slide() {
    return this.strip.current!.children[this.shown] as HTMLElement | undefined
  }

  private readonly watch = (slide: HTMLElement | null) => {
    if (slide) this.sizes.observe(slide)
  }

  private nameOf(index: number) {
    return `${index + 1} of ${toChildArray(this.props.children).length}`
  }

  render({ children, label }: SlidesProps) {
    const slides = toChildArray(children)
    return (
      <section class="pm-slides" aria-roledescription="carousel" aria-label={label}>
        {slides.length > 1 && (
          <>
            <ScrollButton isBack label="Switch to Previous Item" onTap={() => this.turn(-1)} />
            <ScrollButton label="Switch to Next Item" onTap={() => this.turn(1)} />
          </>
        )}
        <span class="pm-unseen" role="status">
          {this.turnedTo}
        </span>
        <div ref={this.strip} class="pm-slide-strip">
          {slides.map((slide, index) => (
            // biome-ignore lint/a11y/useSemanticElements: a slide is no group of fields
            <div
              ref={this.watch}
              class={`pm-slide-item-container ${index === this.shown ? 'pm-active-slide-item' : ''}`}
              role="group"
              aria-roledescription="slide"
              aria-label={this.nameOf(index)}
              inert={index !== this.shown}
            >
              {slide}
            </div>
          ))}
        </div>
        {slides.length > 1 && (
          <div class="pm-page-dots" aria-hidden="true">
            {slides.map((_, index) => (
              <i class={`pm-page-dot ${index === this.shown ? 'active' : ''}`} />
            ))}
          </div>
        )}
      </section>
    )
  }
}
