import type { ComponentChild } from 'preact'
import { modals } from '../../common/modal-service'
import type { ModalProps } from '../../pieces/modal'
import { WidgetHeader } from '../../pieces/widget-header'

interface StoreSearchParts {
  renderSearch(): ComponentChild
  renderList(): ComponentChild
  onShowOnMap(): void
  /** Called when the shopper closes the search without "Show On map". */
  onClose(): void
}

/** On phones, covers the map with a screen that has the search field and the list of stores. */
export function openStoreSearch(parts: StoreSearchParts) {
  const { renderSearch, renderList, onShowOnMap, onClose } = parts
  let isShownOnMap = false
  const Search = ({ hide }: ModalProps) => (
    <div class="pm-screen">
      <WidgetHeader
        merchantName="Pick a store"
        closeLabel="close-multistore-search"
        onClose={hide}
      />
      <div class="pm-content store-picker-search">
        {renderSearch()}
        <button
          type="button"
          class="show-on-map pm-clear-button"
          onClick={() => {
            isShownOnMap = true
            hide()
            onShowOnMap()
          }}
        >
          <i class="fa fa-map" /> Show On map
        </button>
        {renderList()}
      </div>
    </div>
  )
  modals().showModal(Search, 'StorePickerSearch', () => {
    if (!isShownOnMap) onClose()
  })
}
