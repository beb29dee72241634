import { Component } from 'preact'
import { sanitise } from './sanitise'

interface MarkupProps {
  text?: string | null
  class?: string
}

/** Text with formatting, as it came from the backend. */
export class Markup extends Component<MarkupProps> {
  /** Sanitising takes longer than all else in a redraw, so it is done once a text. */
  override shouldComponentUpdate(next: MarkupProps) {
    return next.text !== this.props.text || next.class !== this.props.class
  }

  override render() {
    const { text, class: className } = this.props
    if (!text) return null
    return <span class={className} dangerouslySetInnerHTML={{ __html: sanitise(text) }} />
  }
}
