import { Component } from 'preact'
import { StoreInfo } from '../../../stores/info/store-info'
import { openURL } from '../../../tools/open-url'
import { settings } from '../../../tools/settings'
import { redraw } from '../../../view/redraw'
import { currentStore } from '../current-store'
import { openNavigationApp } from '../device/links-outside-app'

function openDirections(address: string) {
  if (!currentStore().merchant.id) return console.error('No merchant data')
  if (!openNavigationApp(address))
    openURL(settings.mapSearch + encodeURIComponent(address), '_system')
}

/** In a narrower window, the map is below the store's details and not above them. */
const MIN_TWO_COLUMN_WIDTH_PX = 480

/** The store's address with a map, its opening hours and its contacts. */
export class StoreInfoScreen extends Component {
  override componentDidMount() {
    addEventListener('resize', redraw)
  }

  override componentWillUnmount() {
    removeEventListener('resize', redraw)
  }

  render() {
    return (
      <div class="pm-content">
        <StoreInfo
          merchant={currentStore().merchant}
          isMobile={innerWidth < MIN_TWO_COLUMN_WIDTH_PX}
          onMapClick={openDirections}
          onPhoneClick={phone => location.assign(`tel:${phone}`)}
          onEmailClick={email => location.assign(`mailto:${email}`)}
        />
      </div>
    )
  }
}
