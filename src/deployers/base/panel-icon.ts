import { whenSiteKeyArrives } from '../../bridge/outer-page/when-site-key-arrives'
import { addStyle } from '../../bridge/page/document-head'
import { errorLog } from '../../bridge/page/log'
import { restoreWhenReplaced } from '../../bridge/page/restore-when-replaced'
import { joinRepeatedCalls } from '../../tools/join-repeated-calls'
import { reportMissing } from '../site/page-advice'
import type { DeployerConfig } from '../site/provider-config'
import type { WebProvider } from '../site/web-provider'
import { Deployer } from './deployer'
import { type StyleSheetName, stylePathWithoutExtension } from './style-sheets'

export interface IconConfig {
  /** The id of the site's configuration at the backend. */
  webId: string
  /** The store whose cart and account the icon shows. */
  currentMerchantId: string
}

/** How long the icon waits, in ms, until the merchant's page has drawn its header. */
const DRAWING_DELAY_MS = 200
/**
 * After a tap on the icon, the panel opens when its page has loaded. If that takes longer than this, in ms,
 * the panel opens empty.
 */
export const PANEL_TIMEOUT_MS = 3000

/**
 * An icon in the header of a merchant's page. A tap opens the panel with the cart or the account. If the page
 * doesn't have this panel yet, the first tap adds it.
 */
export abstract class PanelIcon extends Deployer {
  readonly webId: string
  readonly closesOtherPanels = true

  constructor(
    readonly element: HTMLElement,
    { webId, currentMerchantId } = {} as IconConfig,
    Provider: new (config: DeployerConfig) => WebProvider,
  ) {
    // With the store's id, the panels have this store's colours, and not those of the site's first store.
    const site = { webId, merchantId: currentMerchantId }
    super(new Provider(site))
    this.webId = webId
    const needed = { element, merchantId: currentMerchantId || webId }
    whenSiteKeyArrives(() => {
      if (!reportMissing(this.provider.widgetName, needed))
        setTimeout(() => this.deploy(), DRAWING_DELAY_MS)
    })
  }

  /** Draws the icon in the merchant's page. The constructor calls this method after a short delay. */
  abstract deploy(): void
  /** Opens or closes the panel. Places it first if the page doesn't have it yet. */
  protected abstract toggle(): Promise<void>

  get currentMerchantId() {
    return this.getMerchantId()
  }

  protected draw(sheet: StyleSheetName, markup: string) {
    addStyle(`${stylePathWithoutExtension(sheet)}.css`)
    this.element.innerHTML = markup
    const container = this.element.firstElementChild as HTMLElement
    restoreWhenReplaced(container)
    const icon = container.firstElementChild as HTMLElement
    // While the panel loads, further taps do nothing: they would close the panel again.
    const onTap = joinRepeatedCalls(async () => {
      icon.setAttribute('aria-busy', 'true')
      await this.toggle().catch(reason => errorLog('The panel of this icon cannot be had.', reason))
      icon.removeAttribute('aria-busy')
    })
    container.addEventListener('click', onTap)
    icon.tabIndex = 0
    icon.addEventListener('keydown', event => {
      if (event.key !== 'Enter' && event.key !== ' ') return
      event.preventDefault()
      void onTap()
    })
    return container
  }

  protected override async loadConfig() {
    await super.loadConfig()
    this.sendPageName()
  }
}
