import { Component } from 'preact'
import { openLayer } from '../../../pieces/layer'
import { sideMenu } from './side-menu'
import { SideMenuRows } from './side-menu-rows'

interface SideMenuLayerProps {
  cartItemCount: number
}

/** Shows the side menu over the app. A tap beside it, Escape and the phone's back button close it. */
export class SideMenuLayer extends Component<SideMenuLayerProps> {
  private close?: () => void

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
