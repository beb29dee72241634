/**
 * The script with the code that most of our pages share, above all the code that draws screens. The imports
 * below are only a part: the build adds all shared modules (`scripts/shared-modules.ts`).
 */

import { pellmoraWidget } from '../bridge/pellmora-widget'
import { orvix } from '../client/orvix'
import { BaseActionsService } from '../common/base-actions-service'
import { WidgetActionsService } from '../common/widget-actions-service'
import { CartStore } from '../models/cart-store'
import { CustomerStore } from '../models/customer-store'
import { modelsWithoutBackend } from '../models/models-without-backend'

Object.assign(orvix(), { CartStore })
// Other companies' scripts on our pages need these globals. A merchant's page, on which `hostName` is set,
// gets none: they could replace globals of the merchant.
if (!pellmoraWidget.hostName)
  Object.assign(globalThis, {
    BaseActionsService,
    WidgetActionsService,
    CustomerStore,
    OrvixObjects: { ...modelsWithoutBackend, ...globalThis.OrvixObjects },
  })
