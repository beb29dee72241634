import { Component } from 'preact'
import { timeAgo } from '../tools/time-ago'
import { runLater } from '../view/run-later'

/** How long ago a time was, like "2 hours ago". The text is updated every minute. */
export class TimeAgo extends Component<{ time: string }> {
  private stopTimer = () => {}

  override componentDidMount() {
    this.stopTimer = runLater(60_000, () => this.componentDidMount())
  }

  override componentWillUnmount() {
    this.stopTimer()
  }

  render({ time }: { time: string }) {
    return <time dateTime={time}>{timeAgo(new Date(time))}</time>
  }
}
