import { pellmoraWidget } from '../bridge/pellmora-widget'
import { BaseActionsService } from '../common/base-actions-service'
import { WidgetActionsService } from '../common/widget-actions-service'
import { CustomerStore } from '../models/customer-store'
import { lightObjects } from '../models/light-objects'

/**
 * What draws: the view room and its packages. The build publishes what page scripts read from it.
 *
 * Scripts that others add to our pages know some classes by global names; page scripts add the models that
 * they have anyway. A merchant's page, where a store front may stand without a frame, keeps its own names.
 */
if (!pellmoraWidget.hostName)
  Object.assign(globalThis, {
    BaseActionsService,
    WidgetActionsService,
    CustomerStore,
    OrvixObjects: { ...lightObjects, ...globalThis.OrvixObjects },
  })
