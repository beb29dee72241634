import { Component } from 'preact'
import { openLayer } from '../../../pieces/layer'
import { lazyView } from '../../../pieces/lazy-view'
import { sideMenu } from './side-menu'

const SideMenuRows = lazyView(async () => (await import('./side-menu-rows')).SideMenuRows)

interface SideMenuLayerProps {
  cartItemCount: number
}

/** Shows the side menu over the app. A tap beside it, Escape and the phone's back button close it. */
export class SideMenuLayer extends Component<SideMenuLayerProps> {
  private close?: () => void

  override componentDidMount() {
    // The first touch or key anywhere in the app loads the rows, so that the menu opens without a wait, and its
    // first row gets the focus.
    for (const event of ['pointerover', 'keydown'])
      addEventListener(event, SideMenuRows.load, { once: true })
  }

  override componentDidUpdate() {
    const { isOpen } = sideMenu()
    if (isOpen === Boolean(this.close)) return
    this.close?.()
    this.close = isOpen
      ? openLayer(() => <SideMenuRows {...this.props} />, {
          className: 'app-menu-layer',
          closesOnOutsideTap: true,
          onDismiss: () => sideMenu().closeLeft(),
        })
      : undefined
  }

  render() {
    return null
  }
}
