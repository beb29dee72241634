import { addStyle } from '../bridge/page/document-head'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import type { CheckStoreAvailabilityWidget, StoreChoice } from './check-store-availability-widget'
import { importWithRetry } from './import-with-retry'
import { makeElement } from './make-element'
import { createOtherStoresList } from './other-stores'

/** Opens the dialog, and fills it with the list of stores when the backend has answered. */
export async function openStoresDialog(
  widget: CheckStoreAvailabilityWidget,
  onChange: (choice: StoreChoice) => void,
) {
  const loading = makeElement('div', {
    id: 'pm-content-section',
    role: 'status',
    ariaLabel: 'Loading',
  })
  const container = open(widget, loading)
  const stores = await importWithRetry(
    () => createOtherStoresList(widget, onChange),
    () => loading,
  )
  if (!container.isConnected) return
  loading.removeAttribute('role')
  loading.replaceChildren(stores)
}

function open(widget: CheckStoreAvailabilityWidget, content: Element) {
  // After two quick taps, the first dialog would stay open below the second.
  document.querySelector('dialog.pellmora-product-availability-wrapper')?.remove()
  // On merchants' pages, `addStyle` puts our host before this path. In the phone app the path must begin with
  // "/", because the app's page is in a folder without our style sheets.
  addStyle(`${pellmoraWidget.hostName ? '' : '/'}styles/store_availability.css`)
  const close = makeElement(
    'button',
    { id: 'pm-close-button', className: 'button-stable' },
    'Close',
  )
  const contentElement = widget.contentElement!
  contentElement.id = 'pellmora-product-availability'
  contentElement.classList.add('pellmora-product-availability', 'pm-white-background')
  contentElement.append(
    makeElement('h2', { className: 'pm-product-name-title' }, widget.product.name ?? ''),
    makeElement(
      'p',
      { className: 'pm-product-name-subtitle' },
      'Select one of the locations below:',
    ),
    content,
    close,
  )
  const container = widget.container!
  container.classList.add('pellmora-product-availability-wrapper', 'pm-view')
  container.ariaLabel = 'Other stores'
  container.append(contentElement)
  // Usually the frame with the product. Browsers don't return the focus to a frame by themselves.
  const opener = document.activeElement as HTMLElement | null
  const closeAndReturnFocus = () => {
    container.remove()
    opener?.focus({ preventScroll: true })
  }
  container.addEventListener('close', closeAndReturnFocus)
  container.addEventListener('click', ({ target }) => {
    if (target === container || target === close) closeAndReturnFocus()
  })
  if (container.showModal) container.showModal()
  else container.setAttribute('open', '')
  return container
}
