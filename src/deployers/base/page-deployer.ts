import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import { whenSiteSignedOn } from '../../bridge/outer-page/when-site-signed-on'
import { addStyle } from '../../bridge/page/document-head'
import { errorLog } from '../../bridge/page/log'
import { createElement } from '../../bridge/page/page-element'
import { getTimePassed } from '../../bridge/page/time-passed'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { CookieWarningWidget } from '../../widgets/cookie-warning-widget'
import { sidePanels } from '../panels/side-panels'
import { reportMisspelt } from '../site/page-advice'
import { Deployer } from './deployer'
import { type PageSheet, sheetPath } from './page-sheets'

declare module '../../bridge/pellmora-widget' {
  interface PellmoraWidget {
    cookieWarning?: CookieWarningWidget
  }
}

/** Less than this nobody means for a page of the store, in pixels. */
const LEAST_HEIGHT = 200

/** Where a site gives no height to what does not grow, a frame is a strip. Any sheet of the site counts more. */
export function ensureMinimumHeight(element: HTMLElement) {
  if (element.offsetHeight < LEAST_HEIGHT) element.classList.add('pellmora-room')
}

/**
 * Places a whole page of the store: `new …(element, config).deploy()`. Each kind says what stands on its
 * page; how it gets there is the same for all of them.
 */
export abstract class PageDeployer extends Deployer {
  /** Whether a shopper whose browser keeps no cookies of the shop is asked to allow them. */
  protected readonly warnsOfCookies: boolean = false
  private deployed?: Promise<void>

  /**
   * Places the page, once, as soon as that can be: a site's own scripts may come long before or after
   * ours. After a configuration that could not be had it may be tried again.
   */
  deploy() {
    whenSiteSignedOn(() => {
      this.deployed ??= this.start()
    })
  }

  /** Places what stands on the page. */
  protected abstract _deploy(): void

  _deployMenu() {
    this.provider.deployMenu()
  }

  /** The panels that nearly every page has. */
  protected placeCartAndAccount() {
    for (const panel of ['cart', 'customerProfile'] as const)
      void sidePanels()
        .place(panel, this)
        .then(() => this.tellReady(panel))
  }

  async _initCookieWarning() {
    this._showCookieWarning(await this.provider.getApiHost())
  }

  _showCookieWarning(_apiHost: string) {
    if (CookieWarningWidget.wasClosed) return
    const known = pellmoraWidget.cookieWarning?.element
    const place = known ?? createElement('div', 'pellmora-cookie-warning-container')
    // A merchant's router may have built the whole page anew, without it.
    if (!place.isConnected) document.body.append(place)
    pellmoraWidget.cookieWarning ??= new CookieWarningWidget(place, {})
  }

  /** For the merchant's code, which may leave one callback for each occasion. */
  protected setterOf<Field extends keyof this>(field: Field) {
    return (hook: this[Field]) => {
      this[field] = hook
    }
  }

  /** Makes an element as high as its frame's content. With many themes padding and border count as height. */
  protected fitContent(placed: HTMLElement, height: number) {
    // A plug-in that writes the page anew leaves a copy in the element's place, around our frame.
    const element = placed.isConnected ? placed : document.getElementById(placed.id)
    if (!element) return
    const style = getComputedStyle(element)
    const around =
      style.boxSizing === 'border-box'
        ? [style.paddingTop, style.paddingBottom, style.borderTopWidth, style.borderBottomWidth]
        : []
    const whole = around.reduce((sum, part) => sum + Number.parseFloat(part), height)
    element.style.height = `${whole}px`
  }

  protected beginPage(title: string, sheet?: PageSheet) {
    widgetAnalytics.trackView(title, location.pathname, location.hostname)
    if (sheet) addStyle(`${sheetPath(sheet)}.css`)
  }

  tellReady(name: string, event = `${name} Ready`) {
    this.trackEvent(event)
    this.trackTiming(name)
  }

  protected trackEvent(name: string) {
    widgetAnalytics.trackEvent(this.getOrigin(), name, `${getTimePassed()} Ms`)
  }

  protected trackTiming(name: string) {
    widgetAnalytics.trackTiming(name, getTimePassed(), this.getOrigin())
  }

  private async checkCookies() {
    const status = await this.provider.cookieCheck().catch(() => undefined)
    if (status && !status.has_cookies) await this._initCookieWarning()
  }

  private async start() {
    const { widgetName, origConfig } = this.provider
    reportMisspelt(widgetName, origConfig)
    if (this.warnsOfCookies) void this.checkCookies()
    try {
      await this.configure()
    } catch (reason) {
      this.deployed = undefined
      return errorLog(
        'Nothing of the store shows: the configuration of its site cannot be had.',
        reason,
      )
    }
    this._deploy()
  }
}
