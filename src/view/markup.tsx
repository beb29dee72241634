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
        class={`pm-markup ${className}`}
        dangerouslySetInnerHTML={{ __html: html }}
        onErrorCapture={hideBroken}
      />
    )
  }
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
