import { Component } from 'preact'
import { sanitise } from './sanitise'

interface MarkupProps {
  text?: string | null
  class?: string
  /** For texts that anybody can write, like reviews: colours, sizes and tables in the text are removed. */
  untrusted?: boolean
}

/** Shows a formatted text from the backend. */
export class Markup extends Component<MarkupProps> {
  override shouldComponentUpdate(next: MarkupProps) {
    return next.text !== this.props.text || next.class !== this.props.class
  }

  override render() {
    const { text, class: className = '', untrusted } = this.props
    if (!text) return null
    const html = untrusted ? sanitise(text, true) : sanitiseOnce(text)
    return (
      <span
        class={`pm-markup ${boxClassFor(html)} ${className}`}
        dangerouslySetInnerHTML={{ __html: html }}
        onErrorCapture={hideBrokenPicture}
      />
    )
  }
}

/** Finds a tag that begins a new line, like that of a paragraph or a table. */
const BLOCK_PATTERN =
  /<(address|article|aside|blockquote|center|details|div|dl|figure|footer|h\d|header|hr|main|nav|ol|p|pre|section|table|ul)\b/
/**
 * Finds what can make a text extend beyond its line: a class, a style, or any tag except those that only
 * format words, like `<b>`.
 */
const MAY_OVERFLOW_PATTERN =
  /\s(class|style)=|<(?!\/|(a|b|br|code|em|i|small|span|strong|sub|sup|u)\b)/

/**
 * Chooses the class for the box around a text. Stores can style their texts: with a height of 0 or a huge
 * font, a text would cover what follows it. The box cuts off what extends beyond it.
 */
function boxClassFor(html: string) {
  if (BLOCK_PATTERN.test(html)) return 'pm-text-block'
  return MAY_OVERFLOW_PATTERN.test(html) ? 'pm-text-box' : ''
}

/** Hides a picture that doesn't load: the browser would show an icon for it. */
function hideBrokenPicture({ target }: Event) {
  if (target instanceof HTMLImageElement) target.hidden = true
}

const MAX_CACHED_TEXTS = 200
const sanitisedTexts = new Map<string, string>()

/**
 * Sanitises a text, or returns the earlier result for the same text. Sanitising is slow, and a page can show
 * the same text on hundreds of products, like "Sale".
 */
function sanitiseOnce(text: string): string {
  const known = sanitisedTexts.get(text)
  if (known !== undefined) return known
  if (sanitisedTexts.size === MAX_CACHED_TEXTS) sanitisedTexts.clear()
  const clean = sanitise(text)
  sanitisedTexts.set(text, clean)
  return clean
}
