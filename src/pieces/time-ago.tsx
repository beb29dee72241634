import { Component } from 'preact'
import { timeAgo } from '../tools/time-ago'
import { runLater } from '../view/run-later'

/** How long ago something was, also while it goes on showing. */
export class TimeAgo extends Component<{ time: string }> {
  private stop = () => {}

  override componentDidMount() {
    this.stop = runLater(60_000, () => this.componentDidMount())
  }

  override componentWillUnmount() {
    this.stop()
  }

  render({ time }: { time: string }) {
    return <time dateTime={time}>{timeAgo(new Date(time))}</time>
  }
}
