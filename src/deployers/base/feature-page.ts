import { stats } from '../../bridge/usage-stats'
import { toKebabCase } from '../../tools/to-kebab-case'
import { goToShop, shopLink } from '../links/shop-link'
import { sidePanels } from '../panels/side-panels'
import { addPanelSlots } from '../panels/slots'
import { reportMissing } from '../site/page-advice'
import type { DeployerConfig } from '../site/provider-config'
import type { WebProvider } from '../site/web-provider'
import { ensureMinimumHeight, PageDeployer } from './page-deployer'
import type { StyleSheetName } from './style-sheets'

/** A page for one feature, like events or gift cards, with the panels for the cart and the account. */
export abstract class FeaturePage extends PageDeployer {
  protected override readonly startsTrackers: boolean = false
  protected abstract readonly styleSheet: StyleSheetName
  protected readonly title: string = this.provider.widgetName
  /** Whether the feature is a part of the merchant's page, without a frame. Its element then keeps its id. */
  protected readonly isInline: boolean = false

  constructor(
    readonly element: HTMLElement,
    readonly initConfig: DeployerConfig | null | undefined,
    Provider: new (config?: DeployerConfig | null) => WebProvider,
  ) {
    super(new Provider(initConfig))
  }

  getOrigin() {
    return location.origin
  }

  _deploy() {
    const { element, title } = this
    if (reportMissing(title, { element, merchantId: this.merchantId })) return
    const id = `pellmora-${toKebabCase(this.provider.widgetName)}-container`
    this.beginPage(title, this.styleSheet)
    if (!this.isInline) element.id = id
    addPanelSlots(`${id}s`, ['cart', 'customerProfile'])
    // Called before the feature has loaded, so that the page's buttons and the sign-in work at once.
    sidePanels().addDeployer(this)
    this._deployMenu()
    this.show(() => {
      if (this.isInline) {
        this.trackReady(title)
        stats.trackLoadEvent(`${title}Widget`)
      }
      this.placeCartAndAccount()
    })
  }

  /** Places the feature. `onShown` has to be called once it shows: then the panels load. */
  protected abstract show(onShown: () => void): void

  /** Gives the element a height until the frame's page has reported its own. */
  protected reserveHeight() {
    const { element, config } = this
    if (!config.enableDynamicHeight) return ensureMinimumHeight(element)
    // Makes the element reach the lower edge of the window. So the site's content below it moves only once,
    // and not each time when the feature grows. In a scrolled part of the page, the element's top may be
    // above the page's top.
    const top = Math.max(0, element.getBoundingClientRect().top + scrollY)
    if (element.offsetHeight < innerHeight - top) element.style.minHeight = `calc(100vh - ${top}px)`
  }

  /** Makes the element as high as the frame's page has reported. */
  protected readonly setHeight = (height: number) => {
    if (this.config.enableDynamicHeight) this.fitContent(this.element, height)
  }

  /** Leads to a product on the site's shop page. */
  protected openInShop(productId: string) {
    goToShop(this.config.storeFrontUrl, shop => shopLink(shop, { 'product-id': productId }))
  }
}
