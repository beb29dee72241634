import { stats } from '../../bridge/usage-stats'
import { toKebabCase } from '../../tools/to-kebab-case'
import { goToShop, shopLink } from '../links/shop-link'
import { sidePanels } from '../panels/side-panels'
import { addPanelSlots } from '../panels/slots'
import { reportMissing } from '../site/page-advice'
import type { DeployerConfig } from '../site/provider-config'
import type { WebProvider } from '../site/web-provider'
import { PageDeployer } from './page-deployer'
import type { StyleSheetName } from './style-sheets'

/**
 * Places a single feature of the shop on a merchant's page, like events or gift cards, with the panels for
 * the cart and the account.
 */
export abstract class FeatureDeployer extends PageDeployer {
  protected override readonly startsSiteTrackers: boolean = false
  protected abstract readonly styleSheet: StyleSheetName
  /** The feature's name in messages to developers and in analytics. Shoppers don't see it. */
  protected readonly name: string = this.provider.widgetName
  /** Whether the feature's page is in a frame. Otherwise the feature is a part of the merchant's page. */
  protected readonly usesFrame: boolean = true

  constructor(
    readonly element: HTMLElement,
    /** Only the settings from the merchant's page. `config` has the complete settings of the site. */
    readonly initConfig: DeployerConfig | null | undefined,
    Provider: new (config?: DeployerConfig | null) => WebProvider,
  ) {
    super(new Provider(initConfig))
  }

  /** This page's name for analytics. For most features it is just the site's address. */
  getOrigin() {
    return location.origin
  }

  /** Called by `deploy` when the site's configuration has loaded. */
  _deploy() {
    const { element, name } = this
    if (reportMissing(name, { element, merchantId: this.merchantId })) return
    const id = `pellmora-${toKebabCase(this.provider.widgetName)}-container`
    this.setUpPage(name, this.styleSheet)
    if (this.usesFrame) element.id = id
    addPanelSlots(`${id}s`, ['cart', 'customerProfile'])
    // Called before the feature has loaded, so that the page's buttons and the sign-in work at once.
    sidePanels().addDeployer(this)
    this._deployMenu()
    this.placeWidget(() => {
      if (!this.usesFrame) {
        this.trackReady(name)
        stats.trackLoadEvent(`${name}Widget`)
      }
      this.placeCartAndAccount()
    })
  }

  /** Places the feature's widget, and calls `onShown` when it is ready, maybe before its content has loaded. */
  protected abstract placeWidget(onShown: () => void): void

  protected readonly setHeight = (height: number) => {
    if (this.config.enableDynamicHeight) this.fitContent(this.element, height)
  }

  protected openInShop(productId: string) {
    goToShop(this.config.storeFrontUrl, shop => shopLink(shop, { 'product-id': productId }))
  }
}
