import { stats } from '../../bridge/usage-stats'
import { toKebabCase } from '../../tools/to-kebab-case'
import { goToShop, shopLink } from '../links/shop-link'
import { sidePanels } from '../panels/side-panels'
import { addSlots } from '../panels/slots'
import { reportMissing } from '../site/page-advice'
import type { DeployerConfig } from '../site/provider-config'
import type { WebProvider } from '../site/web-provider'
import { ensureMinimumHeight, PageDeployer } from './page-deployer'
import type { PageSheet } from './page-sheets'

/** A page of the site for one thing that the store has, with the cart and the account beside it. */
export abstract class FeaturePage extends PageDeployer {
  protected override readonly startsTrackers: boolean = false
  protected abstract readonly sheet: PageSheet
  protected readonly title: string = this.provider.widgetName
  /** Drawn in the page itself: that keeps the name of its element, and hears when it is there. */
  protected readonly isPart: boolean = false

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
    this.beginPage(title, this.sheet)
    if (!this.isPart) element.id = id
    addSlots(`${id}s`, ['cart', 'customerProfile'])
    // Whoever taps on a button, or wants to sign in, need not wait for the page.
    sidePanels().addUser(this)
    this._deployMenu()
    this.show(() => {
      if (this.isPart) {
        this.tellReady(title)
        stats.trackLoadEvent(`${title}Widget`)
      }
      this.placeCartAndAccount()
    })
  }

  /** Places what the page is for. The panels come after it. */
  protected abstract show(onShown: () => void): void

  /** For its frame, whose page has not said yet how high it is. */
  protected giveRoom() {
    const { element, config } = this
    if (!config.enableDynamicHeight) return ensureMinimumHeight(element)
    // To the end of the first screen: what the site has below moves there once, and not with all that comes.
    // A part of the page that scrolls by itself may have it far above the window.
    const top = Math.max(0, element.getBoundingClientRect().top + scrollY)
    if (element.offsetHeight < innerHeight - top) element.style.minHeight = `calc(100vh - ${top}px)`
  }

  protected readonly grow = (height: number) => {
    if (this.config.enableDynamicHeight) this.fitContent(this.element, height)
  }

  /** Shows a bottle where the site has its shop. */
  protected openInShop(productId: string) {
    goToShop(this.config.storeFrontUrl, shop => shopLink(shop, { 'product-id': productId }))
  }
}
