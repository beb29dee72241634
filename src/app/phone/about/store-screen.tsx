import { Component } from 'preact'
import { StoreInfo } from '../../../stores/info/store-info'
import { openURL } from '../../../tools/open-url'
import { settings } from '../../../tools/settings'
import { refresh } from '../../../view/refresh'
import { showRoute } from '../device/links-outside-app'
import { currentStore } from '../store-in-app'

function openWay(address: string) {
  if (!showRoute(address)) openURL(settings.mapSearch + encodeURIComponent(address), '_system')
}

/** Below this its map lies under the store's words. */
const WIDE = 480

/** Where the store is, when it is open and how to reach it. */
export class StoreScreen extends Component {
  override componentDidMount() {
    addEventListener('resize', refresh)
  }

  override componentWillUnmount() {
    removeEventListener('resize', refresh)
  }

  render() {
    return (
      <div class="pm-content">
        <StoreInfo
          merchant={currentStore().merchant}
          isMobile={innerWidth < WIDE}
          onMapClick={openWay}
          onPhoneClick={phone => location.assign(`tel:${phone}`)}
          onEmailClick={email => location.assign(`mailto:${email}`)}
        />
      </div>
    )
  }
}
