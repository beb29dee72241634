import { createElement } from '../bridge/page/page-element'
import { restoreWhenReplaced } from '../bridge/page/restore-when-replaced'
import { stopScrolling } from '../bridge/page/stop-scrolling'

/** If the dialog's question hasn't loaded after this many ms, the visitor can use the page until it has. */
const QUESTION_TIMEOUT_MS = 2000

/**
 * A dialog over a merchant's whole page, which stays until the visitor has answered the question in it.
 * Because it is modal, browsers keep taps, keys and screen readers away from everything behind it.
 *
 * The dialog blocks the page at once, but is invisible until the question in it has loaded. If that takes too
 * long, the visitor can use the page until then: a question that never loads must not close the shop.
 */
export class PageGate {
  readonly element = createElement('dialog', 'pellmora-page-gate')
  private isBlocking = false
  private isQuestionReady = false
  private timeout?: ReturnType<typeof setTimeout>
  private allowScrolling?: () => void
  private readonly pageObserver = new MutationObserver(records => this.stayInFront(records))
  private readonly sizeObserver = new ResizeObserver(() => {
    if (this.isQuestionReady && this.isDisplayed !== this.isBlocking) this.showQuestion()
  })

  constructor(parent: Element, label: string) {
    const { element } = this
    element.setAttribute('aria-label', label)
    // The dialog gets its size here, because its style sheet may load later.
    element.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%'
    // The Escape key would close the dialog. Some browsers let a page prevent that only once. After that,
    // the `close` listener below opens the dialog again.
    element.addEventListener('cancel', event => event.preventDefault())
    element.addEventListener('close', () => {
      if (this.isBlocking && !element.open) this.block()
    })
    parent.append(element)
    restoreWhenReplaced(element)
    this.blockUntilQuestion()
    this.pageObserver.observe(document, {
      childList: true,
      subtree: true,
      attributeFilter: ['open'],
    })
    this.sizeObserver.observe(element)
  }

  /** Makes the dialog visible. Call this as soon as the question in it can be read. */
  showQuestion() {
    this.isQuestionReady = true
    this.block()
    if (!this.isDisplayed) {
      // The dialog is in a hidden part of the page, where nobody can answer. When that part is shown,
      // `sizeObserver` notices it.
      this.unblock()
      this.element.style.display = 'block'
      return
    }
    clearTimeout(this.timeout)
    this.element.style.opacity = '1'
    this.allowScrolling ??= stopScrolling()
    this.element.querySelector('iframe')?.focus()
  }

  remove() {
    this.pageObserver.disconnect()
    this.sizeObserver.disconnect()
    this.unblock()
    // `restoreWhenReplaced` may put the dialog back into the page later. Then it must not show the question.
    this.element.replaceChildren()
    this.element.remove()
  }

  /** Whether the dialog is displayed, and not in a hidden part of the page. */
  private get isDisplayed() {
    return this.element.getClientRects().length > 0
  }

  private blockUntilQuestion() {
    this.isQuestionReady = false
    this.block()
    this.element.style.opacity = '0'
    clearTimeout(this.timeout)
    this.timeout = setTimeout(() => this.unblock(), QUESTION_TIMEOUT_MS)
  }

  /** Blocks the page, and puts the dialog in front of it. */
  private block() {
    const { element } = this
    this.isBlocking = true
    element.style.display = 'block'
    if (element.open) element.close()
    // Firefox before version 98 has no modal dialogs: there the element only covers the page.
    if (element.isConnected) element.showModal?.()
  }

  private unblock() {
    const { element } = this
    this.isBlocking = false
    clearTimeout(this.timeout)
    if (element.open) element.close()
    element.style.display = 'none'
    this.allowScrolling?.()
    this.allowScrolling = undefined
  }

  /** Keeps the dialog in front after changes of the page, like another dialog that opens. */
  private stayInFront(records: MutationRecord[]) {
    const { element } = this
    if (!element.isConnected) return this.unblock()
    const isMoved = records.some(({ addedNodes }) =>
      [...addedNodes].some(node => node.contains(element)),
    )
    // After a move the browser loads the dialog's frame again, and the dialog is no longer modal.
    if (isMoved) return this.blockUntilQuestion()
    // Another `PageGate` has the same id, and is ignored: otherwise both would cover each other for ever.
    const others = `dialog[open]:not(#${element.id})`
    const isBehind = records.some(({ target }) => (target as Element).matches?.(others))
    if (isBehind && this.isBlocking) this.block()
  }
}
