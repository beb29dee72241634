import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import { whenSiteKeyArrives } from '../../bridge/outer-page/when-site-key-arrives'
import { addStyle } from '../../bridge/page/document-head'
import { errorLog } from '../../bridge/page/log'
import { createElement } from '../../bridge/page/page-element'
import { getTimePassed } from '../../bridge/page/time-passed'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import type { PublicText } from '../../tools/public-text'
import { CookieWarningWidget } from '../../widgets/cookie-warning-widget'
import { sidePanels } from '../panels/side-panels'
import { reportMisspelt } from '../site/page-advice'
import { Deployer } from './deployer'
import { type StyleSheetName, stylePathWithoutExtension } from './style-sheets'

declare module '../../bridge/pellmora-widget' {
  interface SdkGlobal {
    cookieWarning?: CookieWarningWidget
  }
}

/** If an element is lower than this, the site has probably set no height for it. */
const MIN_HEIGHT_PX = 200

/**
 * Gives an element a minimum height if the site has set none. Otherwise the frame inside would be only a thin
 * strip. The height comes with the CSS class "pellmora-room", which any style of the site overrides.
 */
export function ensureMinimumHeight(element: HTMLElement) {
  if (element.offsetHeight < MIN_HEIGHT_PX) element.classList.add('pellmora-room')
}

/** Places a page of the shop in a merchant's page: `new Events(element, config).deploy()`. */
export abstract class PageDeployer extends Deployer {
  private deploying?: Promise<void>

  /**
   * Places the page as soon as the site's key is known: without the key, the backend answers no request. A
   * second call does nothing, unless the first one couldn't load the site's configuration.
   */
  deploy() {
    whenSiteKeyArrives(() => {
      this.deploying ??= this.start()
    })
  }

  /** Places everything that belongs to the page. `deploy` calls it when the configuration has loaded. */
  protected abstract _deploy(): void

  _deployMenu() {
    this.provider.deployMenu()
  }

  protected placeCartAndAccount() {
    for (const panel of ['cart', 'customerProfile'] as const)
      void sidePanels()
        .place(panel, this)
        .then(() => this.trackReady(panel))
  }

  /** Shows the cookie warning. Only merchants' code that overrides `_showCookieWarning` needs the host. */
  async _initCookieWarning() {
    this._showCookieWarning(await this.provider.getApiHost())
  }

  _showCookieWarning(_apiHost: string) {
    if (CookieWarningWidget.wasClosed) return
    const existingElement = pellmoraWidget.cookieWarning?.element
    const element = existingElement ?? createElement('div', 'pellmora-cookie-warning-container')
    // The merchant's page may have removed the element: then it is added again.
    if (!element.isConnected) document.body.append(element)
    pellmoraWidget.cookieWarning ??= new CookieWarningWidget(element, {})
  }

  /** Creates the method with which merchants' code sets a callback: `events.onEventsReady(callback)`. */
  protected setterOf<Field extends keyof this>(field: Field) {
    return (callback: this[Field]) => {
      this[field] = callback
    }
  }

  /** Gives the element a provisional height. Later the frame's page reports the height that it needs. */
  protected reserveHeight(element: HTMLElement, growsLater = this.config.enableDynamicHeight) {
    if (!growsLater) return ensureMinimumHeight(element)
    // In a scrollable part of the page, an element that is scrolled out of sight has a negative position.
    const top = Math.max(0, element.getBoundingClientRect().top + scrollY)
    // The element now reaches the lower edge of the window. Otherwise the site's content below would move
    // each time that the frame grows.
    if (element.offsetHeight < innerHeight - top) element.style.minHeight = `calc(100vh - ${top}px)`
  }

  /**
   * Makes an element as high as its frame's content. Padding and border are added if the site's styles count
   * them as a part of an element's height.
   */
  protected fitContent(placedElement: HTMLElement, height: number) {
    // A site's plug-in may have replaced the element by a copy, which now contains our frame.
    const element = placedElement.isConnected
      ? placedElement
      : document.getElementById(placedElement.id)
    if (!element) return
    const style = getComputedStyle(element)
    const extraHeights =
      style.boxSizing === 'border-box'
        ? [style.paddingTop, style.paddingBottom, style.borderTopWidth, style.borderBottomWidth]
        : []
    const fullHeight = extraHeights.reduce((sum, part) => sum + Number.parseFloat(part), height)
    element.style.height = `${fullHeight}px`
  }

  /** Reports a page view to analytics, and adds the page's style sheet. */
  protected setUpPage(title: string, sheet?: StyleSheetName) {
    widgetAnalytics.trackView(
      title as PublicText,
      location.pathname as PublicText,
      location.hostname,
    )
    if (sheet) addStyle(`${stylePathWithoutExtension(sheet)}.css`)
  }

  /** Reports to analytics that a part of the page has loaded, and how long that took. */
  trackReady(name: string, event = `${name} Ready`) {
    this.trackEvent(event)
    this.trackTiming(name)
  }

  protected trackEvent(name: string) {
    widgetAnalytics.trackEvent(this.getOrigin(), name, `${getTimePassed()} Ms`)
  }

  protected trackTiming(name: string) {
    widgetAnalytics.trackTiming(name, getTimePassed(), this.getOrigin())
  }

  /** Asks the shopper to allow our cookies, if the browser blocks them. */
  protected warnIfCookiesAreBlocked() {
    whenSiteKeyArrives(async () => {
      const status = await this.provider.cookieCheck().catch(() => undefined)
      if (status && !status.has_cookies) await this._initCookieWarning()
    })
  }

  private async start() {
    const { widgetName, origConfig } = this.provider
    reportMisspelt(widgetName, origConfig)
    try {
      await this.loadConfig()
    } catch (reason) {
      this.deploying = undefined
      return errorLog(
        'Nothing of the store shows: the configuration of its site cannot be had.',
        reason,
      )
    }
    this._deploy()
  }
}
