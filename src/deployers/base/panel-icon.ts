import { whenSiteSignedOn } from '../../bridge/outer-page/when-site-signed-on'
import { addStyle } from '../../bridge/page/document-head'
import { errorLog } from '../../bridge/page/log'
import { restoreWhenCopied } from '../../bridge/page/restore-when-copied'
import { joinRepeatedCalls } from '../../tools/join-repeated-calls'
import { withTimeout } from '../../tools/with-timeout'
import { reportMissing } from '../site/page-advice'
import type { DeployerConfig } from '../site/provider-config'
import type { WebProvider } from '../site/web-provider'
import { Deployer } from './deployer'
import { type StyleSheetName, styleSheetPath } from './style-sheets'

export interface IconConfig {
  webId: string
  /** The store whose cart and account the icon shows. */
  currentMerchantId: string
}

/** How long the merchant's page may take to draw its header before the icon is placed in it, in ms. */
const DRAWING_DELAY_MS = 200
/** How long a tap waits for the panel's page, in ms. After that, the panel opens empty. */
const PANEL_TIMEOUT_MS = 3000

/**
 * An icon in a merchant's own header. Its panel loads only at the first tap, unless another part of the page
 * has placed it already.
 */
export abstract class PanelIcon extends Deployer {
  readonly webId: string
  /** A panel that opens closes the other panels. */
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
    whenSiteSignedOn(() => {
      if (!reportMissing(this.provider.widgetName, needed))
        setTimeout(() => this.deploy(), DRAWING_DELAY_MS)
    })
  }

  abstract deploy(): void
  /** Opens or closes the panel. Places it first if the page doesn't have it yet. */
  protected abstract toggle(): Promise<void>

  get currentMerchantId() {
    return this.getMerchantId()
  }

  /** Draws the icon, and lets taps and keys open the panel. */
  protected draw(sheet: StyleSheetName, markup: string) {
    addStyle(`${styleSheetPath(sheet)}.css`)
    this.element.innerHTML = markup
    const container = this.element.firstElementChild as HTMLElement
    restoreWhenCopied(container)
    const icon = container.firstElementChild as HTMLElement
    // While the panel loads, further taps do nothing: they would close it again.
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

  /** Waits for the panel's page, but only as long as a tap may take. */
  protected waitForPanel(panel: Promise<unknown>) {
    return withTimeout(PANEL_TIMEOUT_MS, panel)
  }

  /** Loads the site's configuration, which the panel needs. */
  protected async begin() {
    await this.configure()
    this.sendOrigin()
  }
}
