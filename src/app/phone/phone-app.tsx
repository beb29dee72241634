import { WidgetHeader } from '../../pieces/widget-header'
import { CartNews } from '../../store-front/cart-news'
import { Outlet } from '../../view/outlet'
import { orderShell } from './order-shell'
import { phoneStates } from './states'

/** The whole app: what stands around every screen, and the screen. */
export function PhoneApp() {
  const { current } = phoneStates()
  // Whoever is on her way to a store is nowhere yet.
  if (current?.name.startsWith('multistore')) return <Outlet states={phoneStates()} />
  const { title, canGoBack } = (current?.params ?? {}) as { title?: string; canGoBack?: boolean }
  return (
    <div class="pm-screen">
      <WidgetHeader
        merchantName={title ?? 'Shop'}
        onGoBack={canGoBack ? () => phoneStates().back() : undefined}
        onClose={() => orderShell().goToCheckout()}
        closeLabel="cart-button"
      />
      <Outlet states={phoneStates()} />
      <CartNews />
    </div>
  )
}
