import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { hexOf, rgbOf, textColorOn } from '../bridge/colors/rgb'
import { addStyle } from '../bridge/page/document-head'
import { createElement } from '../bridge/page/page-element'
import { restoreWhenReplaced } from '../bridge/page/restore-when-replaced'
import { BaseWidget } from './base-widget'
import { floatingButtons } from './floating-buttons'

interface Point {
  x: number
  y: number
}

/** A button's style sheet and its first text. The colours here have no effect. */
interface ButtonLook {
  /** The style sheet's path, without ".css". */
  style: string
  text: string
  background_color?: string
  border_color?: string
  text_color?: string
}

/** How far a finger may move during a tap, in px. */
const MAX_TAP_MOVEMENT = 10

/**
 * A button that floats over a merchant's page, and opens a part of the shop. Shoppers can drag it out of the
 * way: a press during which the mouse moves, or a finger by `MAX_TAP_MOVEMENT`, is no click.
 */
export class BuyButton {
  readonly button = createElement('div', 'pellmora-buy-button')
  /** The element with the button's text. */
  readonly button_text = document.createElement('span')
  readonly manifest: ButtonLook = {
    style: 'styles/manifests/default/buy_button',
    text: 'Buy!',
  }
  /** Whether the button follows the pointer. */
  dragging = false
  /** Whether the shopper is pressing the button. */
  buttonDown = false
  /** The pointer's last position in the window. */
  mouseCoords?: Point
  /** The pointer's position at the last press. */
  cachedCoords?: Point
  onClickCallback?: () => void
  private touchStart: Point = { x: 0, y: 0 }
  private hasJustReleased = false

  static getRegisteredButtons(): readonly BuyButton[] {
    return floatingButtons
  }

  constructor(
    /** The button's parent. */
    readonly element: Element,
  ) {
    const { button, button_text, manifest } = this
    floatingButtons.push(this)
    restoreWhenReplaced(button)
    button.setAttribute('role', 'button')
    button.tabIndex = 0
    // The buttons' style sheets load in any order. The buttons must stay in the order in which they were
    // made, because the Tab key follows it.
    const insertButton = () => {
      const later = floatingButtons.slice(floatingButtons.indexOf(this) + 1)
      const next = later.find(other => other.button.parentNode === element)
      element.insertBefore(button, next?.button ?? null)
    }
    addStyle(`${manifest.style}.css`, insertButton, () => {
      // If a site's content policy blocks our style sheet, the button is a plain text. The padding makes it
      // larger, and so easier to tap.
      button.style.padding = '14px'
      insertButton()
    })
    this.setText(manifest.text)
    button.append(button_text)
    this.animate()
    this.registerTouchEvents()
    this.registerMouseEvents()
    this.registerKeys()
    const colors = BaseWidget.getColorScheme()
    if (colors) this.setColorScheme(colors)
  }

  setColorScheme({ pm_yellow }: Partial<ColorSchemeMap>) {
    if (pm_yellow) this.setBackgroundColor(pm_yellow)
  }

  /** The position of the button's top left corner in the window, in px. */
  getLocation(): Point {
    const { left, top } = this.button.getBoundingClientRect()
    return { x: left, y: top }
  }

  gotDragged(): boolean {
    const { mouseCoords: now, cachedCoords: before } = this
    return now?.x !== before?.x || now?.y !== before?.y
  }

  /** Draws the shopper's attention to the button. */
  animate() {
    const { classList } = this.button
    classList.remove('animated', 'bounce')
    setTimeout(() => classList.add('animated', 'bounce'), 100)
  }

  show() {
    this.removeClass('hidden')
    this.addClass('visible')
  }

  is_shown(): boolean {
    return !this.is_hidden()
  }

  hide() {
    this.addClass('hidden')
    this.removeClass('visible')
  }

  is_hidden(): boolean {
    return this.button.classList.contains('hidden')
  }

  /** Moves the button's top left corner to this position in the window, in px. */
  move(x?: number, y?: number) {
    if (x) this.moveX(x)
    if (y) this.moveY(y)
  }

  moveX(left: number) {
    this.button.style.left = `${left}px`
  }

  moveY(top: number) {
    this.button.style.top = `${top}px`
  }

  setText(text: string) {
    this.button_text.textContent = text
  }

  /** Sets the background, and chooses a colour for the icon and the text that can be read on it. */
  setBackgroundColor(color: string) {
    const { style } = this.button
    style.background = color
    const buttonColor = rgbOf(color)
    const screenColor = rgbOf(BaseWidget.getColorScheme()?.pm_black ?? '')
    if (buttonColor) style.color = hexOf(textColorOn(buttonColor, screenColor ?? buttonColor))
  }

  setBorderColor(color: string) {
    this.button.style.borderColor = color
  }

  setTextColor(color: string) {
    this.button_text.style.color = color
  }

  addClass(name: string) {
    this.button.classList.add(name)
  }

  removeClass(name: string) {
    this.button.classList.remove(name)
  }

  swellButton() {
    this.addClass('swollen')
  }

  unswellButton() {
    this.removeClass('swollen')
  }

  onClick(callback: () => void) {
    this.onClickCallback = callback
  }

  onButtonClicked(event: Event) {
    event.stopPropagation()
    if (!this.onClickCallback) return
    // After a tap, browsers also send the events of a mouse, unless this prevents it.
    event.preventDefault()
    this.onClickCallback()
  }

  onButtonDown(event: Event) {
    // Only the mouse's main button counts: the others open menus.
    if ((event as MouseEvent).button) return
    this.buttonDown = true
    this.dragging = false
    this.swellButton()
    this.cachedCoords = this.mouseCoords
    document.body.classList.add('unselectable')
  }

  /** Called when the pointer moves, but not for a finger's small moves. Drags the button if it is pressed. */
  onButtonMove(_event?: Event) {
    this.dragging = this.buttonDown
  }

  onButtonUp(event: Event) {
    if (!this.buttonDown) return
    this.release()
    if (!this.gotDragged()) this.onButtonClicked(event)
  }

  /** Where the button's top left corner must be so that its centre is under the pointer. */
  getCenter(x: number, y: number): Point {
    const { offsetWidth, offsetHeight } = this.button
    return { x: x - offsetWidth / 2, y: y - offsetHeight / 2 }
  }

  /** Saves the pointer's position, and moves a dragged button there. */
  onMove(x: number, y: number) {
    this.mouseCoords = { x, y }
    // Browsers also send this event when the pointer hasn't moved, but something below it has changed.
    if (!this.dragging || !this.gotDragged()) return
    const corner = this.getCenter(x, y)
    this.move(corner.x, corner.y)
  }

  onMouseMove(event: MouseEvent) {
    this.onMove(event.clientX || event.pageX, event.clientY || event.pageY)
  }

  registerTouchEvents() {
    const { button } = this
    button.addEventListener(
      'touchstart',
      event => {
        this.touchStart = pointOf(event)
        this.onButtonDown(event)
      },
      { passive: true },
    )
    button.addEventListener('touchend', event => this.onButtonUp(event))
    button.addEventListener('touchcancel', () => this.release())
    button.addEventListener(
      'touchmove',
      event => {
        const { x, y } = pointOf(event)
        const distance = Math.hypot(x - this.touchStart.x, y - this.touchStart.y)
        if (!this.dragging && distance < MAX_TAP_MOVEMENT) return event.stopPropagation()
        this.onButtonMove(event)
        if (this.dragging) event.preventDefault()
      },
      { passive: false },
    )
    document.addEventListener(
      'touchmove',
      event => {
        const { x, y } = pointOf(event)
        if (event.touches.length === 1) this.onMove(x, y)
      },
      { passive: true },
    )
  }

  registerMouseEvents() {
    const { button } = this
    button.addEventListener('mousedown', event => this.onButtonDown(event))
    button.addEventListener('mouseup', event => this.onButtonUp(event))
    document.addEventListener('mousemove', event => {
      // Listens on the whole page: a quick mouse leaves the button with its first move.
      this.onButtonMove(event)
      this.onMouseMove(event)
    })
    // Ends a press that is released outside the button, even if the merchant's page stops the event.
    window.addEventListener(
      'mouseup',
      event => {
        if (!event.composedPath().includes(button)) this.release()
      },
      true,
    )
    button.addEventListener('click', event => {
      event.stopPropagation()
      // Handles only the clicks of screen readers, which send no other event. `onButtonUp` has already handled
      // a click by mouse or finger.
      if (!event.detail && !this.hasJustReleased) this.onButtonClicked(event)
    })
  }

  private registerKeys() {
    this.button.addEventListener('keydown', event => {
      if (!event.repeat && (event.key === 'Enter' || event.key === ' ')) this.onButtonClicked(event)
    })
  }

  private release() {
    if (!this.buttonDown) return
    this.buttonDown = false
    this.dragging = false
    this.unswellButton()
    document.body.classList.remove('unselectable')
    this.hasJustReleased = true
    setTimeout(() => {
      this.hasJustReleased = false
    })
  }
}

function pointOf({ touches: [touch] }: TouchEvent): Point {
  return { x: touch?.clientX ?? 0, y: touch?.clientY ?? 0 }
}
