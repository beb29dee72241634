import { Component, createRef } from 'preact'
import { Alert } from '../../pieces/alert'

/** Why something was not taken. It may come when the shopper has scrolled on. */
export class Refusal extends Component<{ text: string }> {
  private readonly place = createRef<HTMLDivElement>()

  override componentDidMount() {
    this.place.current?.scrollIntoView({ block: 'nearest' })
  }

  render({ text }: { text: string }) {
    return (
      <div ref={this.place}>
        <Alert>{text}</Alert>
      </div>
    )
  }
}
