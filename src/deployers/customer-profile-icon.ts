import { pellmoraWidget } from '../bridge/pellmora-widget'
import { type IconConfig, PanelIcon } from './base/panel-icon'
import { sidePanels } from './panels/side-panels'
import { addPanelSlots } from './panels/slots'
import { togglePanel } from './panels/toggle-panel'
import { CustomerProfileIconProvider } from './site/providers'

const MARKUP = `<div id="pm-customer-profile-icon-container" class="pm-customer-profile"><div class="pm-customer-profile-icon" role="button" aria-label="Customer Profile"><svg width="30" height="30" viewBox="0 0 36 36" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round" aria-hidden="true"><circle cx="18" cy="18" r="14"/><circle cx="18" cy="14" r="5"/><path d="M8.5 28a10 8 0 0 1 19 0"/></svg></div><div class="pm-customer-profile-tag"></div></div>`

/** An icon for the merchant's own header, which opens the shopper's account. */
export class CustomerProfileIcon extends PanelIcon {
  profileElement?: HTMLElement
  /** An empty element below the icon, for texts of the merchant's page. */
  profileTag?: HTMLElement
  containersElem?: HTMLElement

  constructor(element: HTMLElement, config: IconConfig) {
    super(element, config, CustomerProfileIconProvider)
  }

  getOrigin() {
    return `app://customerProfileIcon.${this.currentMerchantId}`
  }

  deploy() {
    this.profileElement = this.draw('customer_profile_icon', MARKUP)
    this.profileTag = this.profileElement.querySelector<HTMLElement>('.pm-customer-profile-tag')!
  }

  hasProfile() {
    return Boolean(pellmoraWidget.customerProfile)
  }

  protected async toggle() {
    if (!this.hasProfile()) await this.deployProfile()
    await togglePanel('customerProfile', true)
  }

  async deployProfile() {
    await this.begin()
    this.containersElem = addPanelSlots('pellmora-containers-container', ['customerProfile'])
    await this._deployProfile()
  }

  async _deployProfile() {
    await this.waitForPanel(sidePanels().place('customerProfile', this))
  }
}
