import { whenPageLoaded } from '../bridge/page-loaded'
import { type Pages, showPage } from '../common/show-page'
import { CurrentStoreController } from '../stores/picker/current-store-controller'
import { ListStoresController } from '../stores/picker/list-stores-controller'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/multi_store_picker'>> = {
  'pellmora-multi-store-picker': {
    MultiStorePickerListStores: ListStoresController,
    MultiStorePickerCurrentStore: CurrentStoreController,
  },
}
whenPageLoaded(element => showPage(pages, element))
