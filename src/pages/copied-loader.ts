/**
 * Runs on a merchant's page if the loader's style sheet didn't load. An optimizer of the site may have copied the
 * loader to a host that has none of our other files. Then our pages come from the production host, like this
 * script.
 *
 * But the connection may also have been lost for a moment. So the style sheet loads once more, and only a second
 * failure counts: this script has loaded since the first one, so the connection is back.
 */

import { WIDGET_HOSTS, warnAboutCopy } from '../bridge/outer-page/widget-host'
import { addStyle, buildURL } from '../bridge/page/document-head'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { basicSettings } from '../tools/basic-settings'

const addStyles = (onFail?: () => void) => {
  addStyle('styles/widget_loader.css', undefined, onFail)
  addStyle('styles/animations.css')
}
addStyles(() => {
  const { hostName, iframe } = pellmoraWidget
  if (Object.values(WIDGET_HOSTS).includes(hostName) || !iframe?.frame) return
  pellmoraWidget.hostName = basicSettings.productionWidgetHost
  warnAboutCopy(hostName)
  addStyles()
  iframe.frame.src = buildURL('widget_iframe/')
  // Browsers load a frame when it is added to the page once more. Unlike a new `src` alone, that adds no step to
  // the browser's history.
  iframe.container?.append(iframe.frame)
})
