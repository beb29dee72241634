import { Component } from 'preact'
import { color_scheme } from '../../../bridge/colors/color-scheme'
import { BLACK, blackOrWhiteOn, hexOf, mix, rgbOf, WHITE } from '../../../bridge/colors/rgb'
import { shellPlugin } from '../../../outside/native-shell'
import { nativeShell } from './native-shell-service'

interface StatusBarProps {
  /** The store's colour that lies below it. */
  on: 'pm_header' | 'pm_yellow'
}

/** The phone's time and battery, to be read on whatever the app shows there. */
export class StatusBar extends Component<StatusBarProps> {
  private shown?: string

  override componentDidMount() {
    if (nativeShell().isIos()) shellPlugin('statusBar')?.overlayWebView(true)
    this.componentDidUpdate()
  }

  override componentDidUpdate() {
    const color = color_scheme.getColor(this.props.on) ?? ''
    if (color === this.shown) return
    this.shown = color
    const ground = rgbOf(color) ?? WHITE
    const statusBar = shellPlugin('statusBar')
    statusBar?.setText(blackOrWhiteOn(ground) === WHITE ? 'light' : 'dark')
    // A bar of its own is a shade darker, so that its edge shows.
    if (nativeShell().isAndroid()) statusBar?.setColor(hexOf(mix(ground, BLACK, 0.05)))
  }

  render() {
    return null
  }
}
