import { whenSiteSignedOn } from '../../bridge/outer-page/when-site-signed-on'
import { addStyle } from '../../bridge/page/document-head'
import { errorLog } from '../../bridge/page/log'
import { replaceCopiesOf } from '../../bridge/page/replace-copies-of'
import { singleFlight } from '../../tools/single-flight'
import { withTimeout } from '../../tools/with-timeout'
import { reportMissing } from '../site/page-advice'
import type { DeployerConfig } from '../site/provider-config'
import type { WebProvider } from '../site/web-provider'
import { Deployer } from './deployer'
import { type PageSheet, sheetPath } from './page-sheets'

export interface IconConfig {
  webId: string
  /** The store whose cart and account the icon shows. */
  currentMerchantId: string
}

/** The merchant's page may still be writing its header, in ms. */
const DRAWING_DELAY = 200
/** So long a tap waits for the panel's page, in ms. Then the panel opens, and fills when that has come. */
const PATIENCE = 3000

/**
 * An icon in a merchant's own header. What it opens costs nothing until the first tap: only then is it
 * placed, unless another part of the page has done that.
 */
export abstract class PanelIcon extends Deployer {
  readonly webId: string
  readonly opensAlone = true

  constructor(
    readonly element: HTMLElement,
    { webId, currentMerchantId } = {} as IconConfig,
    Provider: new (config: DeployerConfig) => WebProvider,
  ) {
    // The panels are in the colours of the icon's own store, not of the site's first one.
    const site = { webId, merchantId: currentMerchantId }
    super(new Provider(site))
    this.webId = webId
    const needed = { element, merchantId: currentMerchantId || webId }
    whenSiteSignedOn(() => {
      if (!reportMissing(this.provider.widgetName, needed))
        setTimeout(() => this.deploy(), DRAWING_DELAY)
    })
  }

  abstract deploy(): void
  /** Opens the panel, or closes it. The first time it has to be placed. */
  protected abstract toggle(): Promise<void>

  get currentMerchantId() {
    return this.getMerchantId()
  }

  protected draw(sheet: PageSheet, markup: string) {
    addStyle(`${sheetPath(sheet)}.css`)
    this.element.innerHTML = markup
    const outer = this.element.firstElementChild as HTMLElement
    replaceCopiesOf(outer)
    const icon = outer.firstElementChild as HTMLElement
    // Taps while the panel is on its way would open and close it again.
    const tapped = singleFlight(async () => {
      icon.setAttribute('aria-busy', 'true')
      await this.toggle().catch(reason => errorLog('The panel of this icon cannot be had.', reason))
      icon.removeAttribute('aria-busy')
    })
    outer.addEventListener('click', tapped)
    icon.tabIndex = 0
    icon.addEventListener('keydown', event => {
      if (event.key !== 'Enter' && event.key !== ' ') return
      event.preventDefault()
      void tapped()
    })
    return outer
  }

  protected soon(panel: Promise<unknown>) {
    return withTimeout(PATIENCE, panel)
  }

  protected async begin() {
    await this.configure()
    this.sendOrigin()
  }
}
