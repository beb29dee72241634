import { createElement } from '../bridge/page/page-element'
import { replaceCopiesOf } from '../bridge/page/replace-copies-of'
import { stopScrolling } from '../bridge/page/stop-scrolling'

/** How long a page is held for a question that can't be read yet. */
const PATIENCE = 2000

/**
 * Lies over a merchant's whole page until a visitor has answered. As a modal dialog it keeps fingers,
 * keyboard and screen readers from all that is behind it, also from what comes there later.
 *
 * It holds the page from the start, though nothing is seen of it before `showQuestion`. When that takes too
 * long the page is free until then: a gate that can't ask must not close a shop.
 */
export class PageGate {
  readonly element = createElement('dialog', 'pellmora-page-gate')
  private isHolding = false
  private isDrawn = false
  private patience?: ReturnType<typeof setTimeout>
  private letScroll?: () => void
  private readonly changes = new MutationObserver(records => this.stayInFront(records))
  private readonly box = new ResizeObserver(() => {
    if (this.isDrawn && this.isShown !== this.isHolding) this.showQuestion()
  })

  constructor(place: Element, label: string) {
    const { element } = this
    element.setAttribute('aria-label', label)
    // Its sheet may come later than the gate.
    element.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%'
    // Browsers close a dialog on Escape; the second time they do not ask its page.
    element.addEventListener('cancel', event => event.preventDefault())
    element.addEventListener('close', () => {
      if (this.isHolding && !element.open) this.hold()
    })
    place.append(element)
    replaceCopiesOf(element)
    this.waitForQuestion()
    this.changes.observe(document, { childList: true, subtree: true, attributeFilter: ['open'] })
    this.box.observe(element)
  }

  /** The question can be read. */
  showQuestion() {
    this.isDrawn = true
    this.hold()
    if (!this.isShown) {
      // Nobody could answer it in a part of the page that is not shown. Once that is, it has a box.
      this.release()
      this.element.style.display = 'block'
      return
    }
    clearTimeout(this.patience)
    this.element.style.opacity = '1'
    this.letScroll ??= stopScrolling()
    this.element.querySelector('iframe')?.focus()
  }

  /** Leaves the page as it was. */
  remove() {
    this.changes.disconnect()
    this.box.disconnect()
    this.release()
    // In place of a copy that a page writes later the dialog stands there again: without a frame that asks.
    this.element.replaceChildren()
    this.element.remove()
  }

  private get isShown() {
    return this.element.getClientRects().length > 0
  }

  private waitForQuestion() {
    this.isDrawn = false
    this.hold()
    this.element.style.opacity = '0'
    clearTimeout(this.patience)
    this.patience = setTimeout(() => this.release(), PATIENCE)
  }

  private hold() {
    const { element } = this
    this.isHolding = true
    element.style.display = 'block'
    if (element.open) element.close()
    // Where a browser of early 2022 knows no dialogs, it only lies over the page.
    if (element.isConnected) element.showModal?.()
  }

  private release() {
    const { element } = this
    this.isHolding = false
    clearTimeout(this.patience)
    if (element.open) element.close()
    element.style.display = 'none'
    this.letScroll?.()
    this.letScroll = undefined
  }

  private stayInFront(records: MutationRecord[]) {
    const { element } = this
    if (!element.isConnected) return this.release()
    const isMoved = records.some(({ addedNodes }) =>
      [...addedNodes].some(node => node.contains(element)),
    )
    // The browser loads a frame again that was moved, and takes a moved dialog for an ordinary one.
    if (isMoved) return this.waitForQuestion()
    // Two gates would push each other aside for ever.
    const others = `dialog[open]:not(#${element.id})`
    const isBehind = records.some(({ target }) => (target as Element).matches?.(others))
    if (isBehind && this.isHolding) this.hold()
  }
}
