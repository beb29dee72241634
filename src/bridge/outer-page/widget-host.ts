import { findSwitchChoice } from '../../tools/address-switch'
import { loaderSettings } from '../../tools/loader-settings'
import { originOf } from '../../tools/origin'
import { addScript } from '../page/document-head'
import { log } from '../page/log'
import { getQueryString, isDebugMode } from '../page/page-address'
import { pellmoraWidget } from '../pellmora-widget'

/** Parameters in the page's address that choose another widget host: `?pellmora-staging`. */
const WIDGET_HOSTS = {
  'pellmora-production': loaderSettings.productionWidgetHost,
  'pellmora-staging': loaderSettings.stagingWidgetHost,
  'pellmora-local': loaderSettings.localWidgetHost,
}

/** The name of this script's file: the loader alone, or the bundle, which also places widgets on the page. */
const LOADER_FILE_PATTERN = /pellmora-widget(-bundle)?(\.min)?\.js/

/**
 * A script's element in the page. Some sites use script optimisers, which replace the element by a proxy:
 * then `proxiedNode` is the real element.
 */
type ScriptElement = HTMLScriptElement & { isProxyNode?: boolean; proxiedNode?: HTMLScriptElement }

/**
 * Chooses the host from which all our pages load. Usually it is the host of this script. If the page's
 * address names another host, this loads the script again from there and returns false: then this script must
 * stop.
 */
export function chooseHostOrReload(): boolean {
  const loader = ownScript()
  const current = servingOrigin(loader?.src ?? '') ?? loaderSettings.productionWidgetHost
  const requested = findSwitchChoice(getQueryString(), WIDGET_HOSTS) ?? current
  const isUnchanged = requested === current || isDebugMode()
  pellmoraWidget.hostName = isUnchanged ? current : requested
  if (isUnchanged) return true

  log("We're changing the host to:", requested)
  const [fileName = 'pellmora-widget.js'] = LOADER_FILE_PATTERN.exec(loader?.src ?? '') ?? []
  const element = loader?.isProxyNode ? loader.proxiedNode : loader
  element?.remove()
  addScript(`${requested}/${fileName}`)
  return false
}

/**
 * The origin from which the browser has loaded a script. On an https page, browsers load a script with an
 * http address over https, except from the developer's own machine.
 */
function servingOrigin(src: string) {
  const origin = originOf(src)
  if (location.protocol !== 'https:') return origin
  return origin?.replace(/^http:(?!\/\/(localhost|127\.))/, 'https:')
}

function ownScript(): ScriptElement | undefined {
  return [...document.scripts].find(script => LOADER_FILE_PATTERN.test(script.src))
}
