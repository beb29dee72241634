import { findSwitch } from '../../tools/address-switch'
import { loaderSettings } from '../../tools/loader-settings'
import { originOf } from '../../tools/origin'
import { addScript } from '../page/document-head'
import { log } from '../page/log'
import { getQueryString, isDebugMode } from '../page/page-address'
import { pellmoraWidget } from '../pellmora-widget'

/** Words in the page's address that choose another widget host. */
const WIDGET_HOSTS = {
  'pellmora-production': loaderSettings.productionWidgetHost,
  'pellmora-staging': loaderSettings.stagingWidgetHost,
  'pellmora-local': loaderSettings.localWidgetHost,
}

/** The loader alone, or the bundle with widgets and deployers in it. */
const FILE_NAME = /pellmora-widget(-bundle)?(\.min)?\.js/

/** Script optimisers put a stand-in for the element into the page. */
type ScriptElement = HTMLScriptElement & { isProxyNode?: boolean; proxiedNode?: HTMLScriptElement }

/**
 * Our pages come from wherever this script came from. When the page's address asks for another
 * host, the script is loaded again from there, and this one has nothing left to do (false).
 */
export function chooseWidgetHost(): boolean {
  const own = ownScript()
  const current = servingOrigin(own?.src ?? '') ?? loaderSettings.productionWidgetHost
  const wanted = findSwitch(getQueryString(), WIDGET_HOSTS) ?? current
  const stays = wanted === current || isDebugMode()
  pellmoraWidget.hostName = stays ? current : wanted
  if (stays) return true

  log("We're changing the host to:", wanted)
  const [fileName = 'pellmora-widget.js'] = FILE_NAME.exec(own?.src ?? '') ?? []
  const element = own?.isProxyNode ? own.proxiedNode : own
  element?.remove()
  addScript(`${wanted}/${fileName}`)
  return false
}

/**
 * From where a script really came. A page that moved to https may name it by its old address: there
 * browsers load it over https all the same, except from this very machine.
 */
function servingOrigin(src: string) {
  const origin = originOf(src)
  if (location.protocol !== 'https:') return origin
  return origin?.replace(/^http:(?!\/\/(localhost|127\.))/, 'https:')
}

function ownScript(): ScriptElement | undefined {
  return [...document.scripts].find(script => FILE_NAME.test(script.src))
}
