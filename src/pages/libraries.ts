import { pellmoraWidget } from '../bridge/pellmora-widget'
import { BaseActionsService } from '../common/base-actions-service'
import { WidgetActionsService } from '../common/widget-actions-service'
import { CustomerStore } from '../models/customer-store'
import { modelsWithoutBackend } from '../models/models-without-backend'

/**
 * The code that most of our pages share, above all `src/view`, which draws their screens. Only pages that ask
 * a single question, like the age check, do without this script. The build adds the shared modules that the
 * pages' own scripts import (`scripts/shared-modules.ts`).
 *
 * Other companies' scripts on our pages find these classes as globals. The pages' own scripts add further
 * models. A merchant's page runs this script for a store front without a frame: there we set no globals,
 * because they could replace the merchant's own.
 */
if (!pellmoraWidget.hostName)
  Object.assign(globalThis, {
    BaseActionsService,
    WidgetActionsService,
    CustomerStore,
    OrvixObjects: { ...modelsWithoutBackend, ...globalThis.OrvixObjects },
  })
