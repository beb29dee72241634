import { likelyParentOrigin, mayEmbed } from '../../../bridge/embedding'
import { errorLog } from '../../../bridge/page/log'
import { pellmoraWidget } from '../../../bridge/pellmora-widget'
import { settings } from '../../../tools/settings'
import { registerDesignPreview } from '../../design-preview'
import { appConfig } from '../config/app-config-service'

/**
 * Resolves with whether the app may start in this frame. A site that shows the app in a frame has to be on
 * our list of sites, and can then send messages to the app. Any other site could lay a picture over the app,
 * and make the shopper tap on hidden buttons.
 */
export async function checkEmbeddingSite(): Promise<boolean> {
  const parent = likelyParentOrigin()
  if (parent && (await mayEmbed(parent))) {
    pellmoraWidget.parentOrigin = parent
    return true
  }
  errorLog(
    `${parent ?? 'The page around this one'} is not on the list of sites that may show the app. Ask ${settings.maker.email} to add it.`,
  )
  return false
}

/**
 * Merchants design their app on a page that shows the app in a frame. From now on, that page can change the
 * colours and the logo here. All its other calls are ignored.
 */
export function acceptDesignChanges() {
  pellmoraWidget.allowedParentMessages = ['changeClassData_request', 'changeLogoData_request']
  registerDesignPreview(({ url, name = '' }) => {
    appConfig().setParam('useMerchantLogo', Boolean(url))
    if (url) appConfig().setParam('merchantLogo', url)
    else appConfig().setParam('merchantName', name)
  })
}
