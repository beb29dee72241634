import { errorLog } from '../bridge/page/log'
import { dashed } from '../tools/dashed'
import { PageDeployer } from './page-deployer'
import type { PanelName } from './panels/panel-plan'
import { sidePanels } from './panels/side-panels'
import { addSlots } from './panels/slots'
import type { DeployerConfig } from './provider-config'
import type { WebProvider } from './web-provider'

const PANELS = ['cart', 'customerProfile'] as const satisfies PanelName[]

/** A page of the site for one thing that the store has, with the cart and the account beside it. */
export abstract class FeaturePage extends PageDeployer {
  protected override readonly startsTrackers = false

  constructor(
    readonly element: HTMLElement,
    config: DeployerConfig,
    Provider: new (config: DeployerConfig) => WebProvider,
  ) {
    super(config, new Provider(config))
  }

  getOrigin() {
    return location.origin
  }

  _deploy() {
    const { element } = this
    const { widgetName } = this.provider
    const name = dashed(widgetName)
    this.beginPage(widgetName, name.replace('-', '_'))
    element.id = `pellmora-${name}-container`
    addSlots(`${element.id}s`, PANELS)
    // Whoever taps on a button, or wants to sign in, need not wait for the page.
    sidePanels().join(this)
    this._deployMenu()
    this.show(() => {
      for (const panel of PANELS)
        void sidePanels()
          .place(panel, this)
          .then(() => this.tellReady(panel))
    })
  }

  /** Places what the page is for. The panels come after it. */
  protected abstract show(onShown: () => void): void

  protected readonly grow = (height: number) => {
    if (this.config.enableDynamicHeight) this.element.style.height = `${height}px`
  }

  /** Shows a bottle where the site has its shop. */
  protected openInShop(productId: string) {
    const { storeFrontUrl: shop } = this.config
    if (!shop)
      return errorLog('Bottles on this page lead nowhere: its configuration has no storeFrontUrl.')
    const mark = shop.includes('?') ? '&' : '?'
    location.replace(`${shop}${mark}product-id=${encodeURIComponent(productId)}`)
  }
}
