import { BottomMenu } from '../../common/bottom-menu'
import { CartNews } from '../../store-front/cart-news'
import { Outlet } from '../../view/outlet'
import { AppHeader } from './menus/app-header'
import { bottomMenu } from './menus/bottom-menu'
import { SideMenuLayer } from './menus/side-menu-layer'
import { orderShell } from './order-shell'
import { phoneStates } from './states'

/** The whole app: what stands around every screen, and the screen. */
export function PhoneApp() {
  const itemsInCart = orderShell().sdkCart.numberOfItems()
  const isAtStore = !phoneStates().current?.name.startsWith('multistore')
  return (
    <div class="pm-screen">
      {isAtStore && <AppHeader itemsInCart={itemsInCart} />}
      <Outlet states={phoneStates()} />
      {isAtStore && bottomMenu().isShown() && (
        <BottomMenu
          tabs={bottomMenu().getTabs()}
          itemsInCart={itemsInCart}
          switchItem={name => bottomMenu().switchItem(name)}
        />
      )}
      <SideMenuLayer itemsInCart={itemsInCart} />
      <CartNews />
    </div>
  )
}
