import { Outlet } from '../../view/outlet'
import { phoneStates } from './states'

/** The whole app: what stands around every screen, and the screen. */
export function PhoneApp() {
  return (
    <div class="pm-screen">
      <Outlet states={phoneStates()} />
    </div>
  )
}
