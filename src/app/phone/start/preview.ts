import { likelyParentOrigin, mayEmbed } from '../../../bridge/embedding'
import { errorLog } from '../../../bridge/page/log'
import { isMainWindow } from '../../../bridge/page/main-window'
import { pellmoraWidget } from '../../../bridge/pellmora-widget'
import { settings } from '../../../tools/settings'
import { answerPreview } from '../../preview'
import { appConfig } from '../config/app-config-service'

/**
 * Whether the app may show itself here. In a frame it does so for pages that may embed ours: any other
 * could have its shopper tap what she does not see.
 */
export async function mayShowApp(): Promise<boolean> {
  if (isMainWindow()) return true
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

/** A page that shows the app can try other colours and another logo on it, and nothing else. */
export function allowPreview() {
  pellmoraWidget.heardFromOutside = ['changeClassData_request', 'changeLogoData_request']
  answerPreview(({ url, name = '' }) => {
    appConfig().setParam('useMerchantLogo', Boolean(url))
    if (url) appConfig().setParam('merchantLogo', url)
    else appConfig().setParam('merchantName', name)
  })
}
