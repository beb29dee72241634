import { BottomMenu } from '../../common/bottom-menu'
import { CartAnnouncer } from '../../store-front/cart-announcer'
import { Outlet } from '../../view/outlet'
import { appRouter } from './app-router'
import { HomeScreen } from './browse/home-screen'
import { StatusBar } from './device/status-bar'
import { AppHeader } from './menus/app-header'
import { bottomMenu } from './menus/bottom-menu'
import { SideMenuLayer } from './menus/side-menu-layer'
import { orderFlow } from './order-flow'

export function PhoneApp() {
  const cartItemCount = orderFlow().sdkCart.numberOfItems()
  const { name = 'core' } = appRouter().current ?? {}
  const isAtStore = !name.startsWith('multistore')
  // Until a store is known, the app shows the home screen's placeholders, and ignores taps.
  const isStarting = name === 'core'
  return (
    <div class="pm-screen" inert={isStarting}>
      <StatusBar background={name === 'multistore.main' ? 'pm_yellow' : 'pm_header'} />
      {isAtStore && <AppHeader cartItemCount={cartItemCount} />}
      {isStarting && <HomeScreen />}
      <Outlet router={appRouter()} />
      {isAtStore && bottomMenu().isShown() && (
        <BottomMenu
          tabs={bottomMenu().getTabs()}
          cartItemCount={cartItemCount}
          switchItem={name => bottomMenu().switchItem(name)}
        />
      )}
      <SideMenuLayer cartItemCount={cartItemCount} />
      {/* After an order, screen readers should read the confirmation, not that the cart is empty. */}
      {name !== 'confirmation' && <CartAnnouncer />}
    </div>
  )
}
