import { pellmoraWidget } from '../bridge/pellmora-widget'
import { waitAtMost } from '../tools/wait-at-most'
import { type IconConfig, PANEL_TIMEOUT_MS, PanelIcon } from './base/panel-icon'
import { sidePanels } from './panels/side-panels'
import { addPanelSlots } from './panels/slots'
import { togglePanel } from './panels/toggle-panel'
import { CustomerProfileIconProvider } from './site/providers'

const MARKUP = `<div id="pm-customer-profile-icon-container" class="pm-customer-profile"><div class="pm-customer-profile-icon" role="button" aria-label="Customer Profile"><svg width="30" height="30" viewBox="0 0 36 36" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round" aria-hidden="true"><circle cx="18" cy="18" r="14"/><circle cx="18" cy="14" r="5"/><path d="M8.5 28a10 8 0 0 1 19 0"/></svg></div><div class="pm-customer-profile-tag"></div></div>`

/** An icon for the merchant's own header, which opens the shopper's account. */
export class CustomerProfileIcon extends PanelIcon {
  /** The icon's element. */
  profileElement?: HTMLElement
  /** An empty element beside the icon, for texts of the merchant's page. */
  profileTag?: HTMLElement
  /** The element that contains the account's panel. */
  containersElem?: HTMLElement

  constructor(element: HTMLElement, config: IconConfig) {
    super(element, config, CustomerProfileIconProvider)
  }

  /** The icon's name for the backend and analytics, and not a URL's origin. */
  getOrigin() {
    return `app://customerProfileIcon.${this.currentMerchantId}`
  }

  deploy() {
    this.profileElement = this.draw('customer_profile_icon', MARKUP)
    this.profileTag = this.profileElement.querySelector<HTMLElement>('.pm-customer-profile-tag')!
  }

  /** Whether the page has the account's widget. The shopper can still be a guest. */
  hasProfile() {
    return Boolean(pellmoraWidget.customerProfile)
  }

  protected async toggle() {
    if (!this.hasProfile()) await this.deployProfile()
    await togglePanel('customerProfile', true)
  }

  /** Places the account's panel on a page that doesn't have this panel. */
  async deployProfile() {
    await this.loadConfig()
    this.containersElem = addPanelSlots('pellmora-containers-container', ['customerProfile'])
    await this._deployProfile()
  }

  /** Called by `deployProfile` when the page has an empty element for the panel. */
  async _deployProfile() {
    await waitAtMost(PANEL_TIMEOUT_MS, sidePanels().place('customerProfile', this))
  }
}
