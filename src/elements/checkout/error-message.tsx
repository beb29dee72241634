import { Component, createRef } from 'preact'
import { Alert } from '../../pieces/alert'

/** An error message that scrolls into view, because the shopper may have scrolled on before it appears. */
export class ErrorMessage extends Component<{ text: string }> {
  private readonly element = createRef<HTMLDivElement>()

  override componentDidMount() {
    this.element.current?.scrollIntoView({ block: 'nearest' })
  }

  render({ text }: { text: string }) {
    return (
      <div ref={this.element}>
        <Alert>{text}</Alert>
      </div>
    )
  }
}
