export const WINE_GLASS_TAG = 'pm-elements.wine-glass'

interface Wine {
  name: string
  colour: string
}

/** A custom element as another company would write it: it draws itself, without our tools. */
export class WineGlass extends HTMLElement {
  private shownWine?: Wine
  private level = 3
  /**
   * The page may set this function before the class is loaded. So the field is only declared: a field
   * with a value would replace the page's function.
   */
  declare onSip?: () => void

  constructor() {
    super()
    const valueSetEarlier = Object.getOwnPropertyDescriptor(this, 'wine')
    if (!valueSetEarlier) return
    delete this.wine
    this.wine = valueSetEarlier.value
  }

  get wine(): Wine | undefined {
    return this.shownWine
  }

  set wine(wine: Wine | undefined) {
    if (wine === this.shownWine) return
    if (wine?.name !== this.shownWine?.name) this.level = 3
    this.shownWine = wine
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
    this.innerHTML = `<button type="button" aria-label="Take a sip of ${this.shownWine?.name}">
      <svg viewBox="0 0 80 140" width="160" fill="none" stroke="currentColor" stroke-width="2">
        <clipPath id="bowl"><path d="M14 8h52c4 34-6 60-26 60S10 42 14 8z" /></clipPath>
        <rect clip-path="url(#bowl)" y="${top}" width="80" height="${70 - top}" fill="${this.shownWine?.colour}" stroke="none" />
        <path d="M14 8h52c4 34-6 60-26 60S10 42 14 8zM40 68v58M20 130c4-5 36-5 40 0z" />
      </svg></button>`
  }
}
