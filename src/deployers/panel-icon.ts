import { addStyle } from '../bridge/page/document-head'
import { errorLog } from '../bridge/page/log'
import { call } from '../bridge/remote-function'
import { singleFlight } from '../tools/single-flight'
import { unheard } from '../tools/unheard'
import { within } from '../tools/within'
import { BaseWidget } from '../widgets/base-widget'
import type { DeployerConfig, ProviderConfig } from './provider-config'
import type { PanelsUser } from './side-panels'
import type { WebProvider } from './web-provider'

export interface IconConfig {
  webId: string
  /** The store whose cart and account the icon shows. */
  currentMerchantId: string
}

/** The panels are in the colours of the icon's own store, not of the site's first one. */
export function siteOf({ webId, currentMerchantId }: IconConfig): DeployerConfig {
  return { webId, merchantId: currentMerchantId }
}

/** The merchant's page may still be writing its header, in ms. */
const DRAWING_DELAY = 200
/** So long a tap waits for the panel's page, in ms. Then the panel opens, and fills when that has come. */
const PATIENCE = 3000

/**
 * An icon in a merchant's own header. What it opens costs nothing until the first tap: only then is it
 * placed, unless another part of the page has done that.
 */
export abstract class PanelIcon implements PanelsUser {
  readonly document = document
  readonly webId: string
  readonly currentMerchantId: string
  readonly opensAlone = true
  config: ProviderConfig = {}

  constructor(
    readonly element: HTMLElement,
    { webId, currentMerchantId }: IconConfig,
    readonly provider: WebProvider,
  ) {
    this.webId = webId
    this.currentMerchantId = currentMerchantId
    setTimeout(() => this.deploy(), DRAWING_DELAY)
  }

  abstract deploy(): void
  abstract getOrigin(): string
  /** Opens the panel, or closes it. The first time it has to be placed. */
  protected abstract toggle(): Promise<void>

  getMerchantId() {
    return this.currentMerchantId
  }

  get signupMessage() {
    return this.config.signupMessage
  }

  protected draw(sheet: string, markup: string) {
    addStyle(`styles/manifests/${sheet}/${sheet}.css`)
    this.element.innerHTML = markup
    const outer = this.element.firstElementChild as HTMLElement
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
    return within(PATIENCE, panel)
  }

  /** What a page learns of its site before it places anything. */
  protected async begin() {
    this.config = await this.provider.getConfig()
    this.provider.analytics.initAnalytics()
    unheard(call('SDK_setClientOrigin', this.getOrigin()))
    if (this.config.colorScheme) BaseWidget.setColorScheme(this.config.colorScheme)
  }
}
