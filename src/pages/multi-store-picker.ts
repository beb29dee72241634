/*
 * Starts the store picker page: once it has loaded, `showPage` gets its element and the controller
 * table.
 */
import { whenPageLoaded } from '../bridge/page-loaded'
import { type ControllersByElementId, showPage } from '../common/show-page'
import { MultiStorePickerCurrentStoreWidgetController } from '../stores/picker/current-store-widget-controller'
import { MultiStorePickerListStoresWidgetController } from '../stores/picker/list-stores-widget-controller'
import type { BodyIdsOf } from './served'

/**
 * Both controllers stand under one body id, because `multi_store_picker` is the only page that
 * runs this script.
 */
const controllers: ControllersByElementId<BodyIdsOf<'scripts/multi_store_picker'>> = {
  'pellmora-multi-store-picker': {
    MultiStorePickerListStores: MultiStorePickerListStoresWidgetController,
    MultiStorePickerCurrentStore: MultiStorePickerCurrentStoreWidgetController,
  },
}
whenPageLoaded(element => showPage(controllers, element))
