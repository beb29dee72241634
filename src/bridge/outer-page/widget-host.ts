import { basicSettings } from '../../tools/basic-settings'
import { ownScriptUrl } from '../../tools/late-scripts'
import { originOf } from '../../tools/origin'
import { findUrlSwitchValue } from '../../tools/url-switch'
import { addScript } from '../page/document-head'
import { log } from '../page/log'
import { getQueryString, isDebugMode } from '../page/page-address'
import { pellmoraWidget } from '../pellmora-widget'

/** The servers for our frames. Each key is a parameter that chooses the server, in the URL of the merchant's page. */
export const WIDGET_HOSTS = {
  'pellmora-production': basicSettings.productionWidgetHost,
  'pellmora-staging': basicSettings.stagingWidgetHost,
  'pellmora-local': basicSettings.localWidgetHost,
}

/** The file name of this script. The "bundle" is a version that also places widgets on the page. */
const LOADER_FILE_PATTERN = /pellmora-widget(-bundle)?(\.min)?\.js/

/**
 * Matches the URLs of our scripts on a widget host. If an optimizer of the site has copied a script, the copy usually
 * has another path.
 */
const WIDGET_HOST_URL_PATTERN = /^\w+:\/\/[^/]+\/(pellmora-widget|scripts\/widget_elements)/

/** A `<script>`. Some sites replace it by a proxy, which has the real element in `proxiedNode`. */
type ScriptElement = HTMLScriptElement & { isProxyNode?: boolean; proxiedNode?: HTMLScriptElement }

/**
 * Chooses the server from which all our pages load: usually the server of this script. If the page's URL asks
 * for another server, this loads the script again from there, and returns false. The caller must then stop.
 */
export function chooseHostOrReloadScript(): boolean {
  const loader = findLoader()
  const url = loader?.src ?? ownScriptUrl ?? ''
  const current = findWidgetHost(url)
  const requested = findUrlSwitchValue(getQueryString(), WIDGET_HOSTS) ?? current
  const isUnchanged = requested === current || isDebugMode()
  pellmoraWidget.hostName = isUnchanged ? current : requested
  if (url && servingOrigin(url) !== current) warnAboutCopy(url)
  if (isUnchanged) return true

  log("We're changing the host to:", requested)
  const [fileName = 'pellmora-widget.js'] = LOADER_FILE_PATTERN.exec(loader?.src ?? '') ?? []
  const element = loader?.isProxyNode ? loader.proxiedNode : loader
  element?.remove()
  addScript(`${requested}/${fileName}`)
  return false
}

/**
 * The origin from which the browser has loaded a script. On an https page, scripts come over https even if
 * their URL has http: browsers block all others. Only the developer's own machine is an exception.
 */
function servingOrigin(src: string) {
  const origin = originOf(src)
  if (location.protocol !== 'https:') return origin
  return origin?.replace(/^http:(?!\/\/(localhost|127\.))/, 'https:')
}

function findLoader(): ScriptElement | undefined {
  return [...document.scripts].find(script => LOADER_FILE_PATTERN.test(script.src))
}

/**
 * The widget host from which a script of ours comes. This is the production host if the site has copied the
 * script, has joined it with others, or runs only its text.
 */
export function findWidgetHost(scriptUrl = findLoader()?.src ?? ''): string {
  const host = servingOrigin(scriptUrl) ?? ''
  const isWidgetHost =
    WIDGET_HOST_URL_PATTERN.test(scriptUrl) || Object.values(WIDGET_HOSTS).includes(host)
  return isWidgetHost ? host : basicSettings.productionWidgetHost
}

/** Tells the site's developers why our updates don't reach their page. */
export function warnAboutCopy(place: string) {
  console.warn(
    `pellmora-widget: ${place} has a copy of our script. Our pages come from ${pellmoraWidget.hostName}.`,
  )
}
