import { Component } from 'preact'
import { color_scheme } from '../../../bridge/colors/color-scheme'
import { BLACK, blackOrWhiteOn, hexOf, mix, rgbOf, WHITE } from '../../../bridge/colors/rgb'
import { shellPlugin } from '../../../outside/native-shell'
import { nativeShell } from './native-shell-service'

interface StatusBarProps {
  /** The name of the store's colour behind the status bar. */
  background: 'pm_header' | 'pm_yellow'
}

/**
 * Sets the colours of the phone's status bar, so that time and battery are readable on the store's colours.
 */
export class StatusBar extends Component<StatusBarProps> {
  private shownColor?: string

  override componentDidMount() {
    if (nativeShell().isIos()) shellPlugin('statusBar')?.overlayWebView(true)
    this.componentDidUpdate()
  }

  override componentDidUpdate() {
    const color = color_scheme.getColor(this.props.background) ?? ''
    if (color === this.shownColor) return
    this.shownColor = color
    const background = rgbOf(color) ?? WHITE
    const statusBar = shellPlugin('statusBar')
    statusBar?.setText(blackOrWhiteOn(background) === WHITE ? 'light' : 'dark')
    // On Android, the status bar is slightly darker than the app's header, so that its edge is visible.
    if (nativeShell().isAndroid()) statusBar?.setColor(hexOf(mix(background, BLACK, 0.05)))
  }

  render() {
    return null
  }
}
