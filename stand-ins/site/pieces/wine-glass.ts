export const GLASS = 'pm-elements.wine-glass'

interface Wine {
  name: string
  colour: string
}

/** An element as another script brings it: it draws itself, and knows nothing of the page. */
export class WineGlass extends HTMLElement {
  private shown?: Wine
  private level = 3
  /** Only declared: a field would wipe out what the page gave the element before this class came. */
  declare onSip?: () => void

  constructor() {
    super()
    const given = Object.getOwnPropertyDescriptor(this, 'wine')
    if (!given) return
    delete this.wine
    this.wine = given.value
  }

  get wine(): Wine | undefined {
    return this.shown
  }

  set wine(wine: Wine | undefined) {
    if (wine === this.shown) return
    if (wine?.name !== this.shown?.name) this.level = 3
    this.shown = wine
    this.draw()
  }

  connectedCallback() {
    this.addEventListener('click', this.sip)
    this.draw()
  }

  private readonly sip = () => {
    if (!this.level) return
    this.level--
    this.draw()
    this.onSip?.()
  }

  private draw() {
    const top = 66 - this.level * 14
    this.innerHTML = `<button type="button" aria-label="Take a sip of ${this.shown?.name}">
      <svg viewBox="0 0 80 140" width="160" fill="none" stroke="currentColor" stroke-width="2">
        <clipPath id="bowl"><path d="M14 8h52c4 34-6 60-26 60S10 42 14 8z" /></clipPath>
        <rect clip-path="url(#bowl)" y="${top}" width="80" height="${70 - top}" fill="${this.shown?.colour}" stroke="none" />
        <path d="M14 8h52c4 34-6 60-26 60S10 42 14 8zM40 68v58M20 130c4-5 36-5 40 0z" />
      </svg></button>`
  }
}
