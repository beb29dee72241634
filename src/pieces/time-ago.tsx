import { Component } from 'preact'
import { timeAgo } from '../tools/time-ago'
import { runLater } from '../view/run-later'

/** How long ago a time was, like "2 hours ago". The text is updated every minute. */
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
