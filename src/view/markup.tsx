import { Component } from 'preact'
import { sanitise } from './sanitise'

interface MarkupProps {
  text?: string | null
  class?: string
  /** For what anybody could have written: the look it came with goes. */
  plain?: boolean
}

/** Text with formatting, as it came from the backend. */
export class Markup extends Component<MarkupProps> {
  override shouldComponentUpdate(next: MarkupProps) {
    return next.text !== this.props.text || next.class !== this.props.class
  }

  override render() {
    const { text, class: className = '', plain } = this.props
    if (!text) return null
    const html = plain ? sanitise(text, true) : sanitised(text)
    return (
      <span
        class={`pm-markup ${boxFor(html)} ${className}`}
        dangerouslySetInnerHTML={{ __html: html }}
        onErrorCapture={hideBroken}
      />
    )
  }
}

const HAS_BLOCKS =
  /<(address|article|aside|blockquote|center|details|div|dl|figure|footer|h\d|header|hr|main|nav|ol|p|pre|section|table|ul)\b/
/** Anything but plain formatting within a line. */
const IS_DRESSED = /\s(class|style)=|<(?!\/|(a|b|br|code|em|i|small|span|strong|sub|sup|u)\b)/

/**
 * A store may give its text any look, and with a height of 0 or a huge font the text would lie over what
 * follows. So it gets a box of its own, which cuts off what leaves it.
 */
function boxFor(html: string) {
  if (HAS_BLOCKS.test(html)) return 'pm-text-block'
  return IS_DRESSED.test(html) ? 'pm-text-box' : ''
}

/** Of a picture that is gone a browser would show the torn corner. */
function hideBroken({ target }: Event) {
  if (target instanceof HTMLImageElement) target.hidden = true
}

const MOST_KEPT = 200
const kept = new Map<string, string>()

/** Sanitising takes longer than all else in a drawing, and many products wear the same badge. */
function sanitised(text: string): string {
  const known = kept.get(text)
  if (known !== undefined) return known
  if (kept.size === MOST_KEPT) kept.clear()
  const clean = sanitise(text)
  kept.set(text, clean)
  return clean
}
