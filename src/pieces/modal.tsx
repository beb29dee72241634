import { type ComponentType, createContext } from 'preact'
import { type LayerOptions, openLayer } from './layer'

/** What a modal's view is given: the way to close itself. */
export interface ModalProps {
  hide(): void
}

interface ModalOptions extends Pick<LayerOptions, 'outlivesScreen'> {
  /** Whether a tap beside it, Escape and the phone's back button close it. */
  dismissable?: boolean
  /** Told once, whatever closed it. */
  onHidden?(): void
}

/** The same screen may be a page or lie over one, whose own title is above its. */
export const InModal = createContext(false)

/** Slides a screen over the page. Returns its `hide`. */
export function openModal(
  View: ComponentType<ModalProps>,
  { dismissable = true, outlivesScreen, onHidden }: ModalOptions = {},
): () => void {
  let isOpen = true
  let close: (() => void) | undefined
  const hide = () => {
    if (!isOpen) return
    isOpen = false
    close?.()
    onHidden?.()
  }
  close = openLayer(
    () => (
      <div
        class="pm-modal pm-pane"
        role="dialog"
        aria-modal="true"
        tabIndex={-1}
        // Anew with each drawing: a list may have taken its form's place.
        ref={modal => nameByHeading(modal)}
      >
        <InModal.Provider value={true}>
          <View hide={hide} />
        </InModal.Provider>
      </div>
    ),
    {
      className: 'pm-modal-layer',
      closesOnOutsideTap: dismissable,
      outlivesScreen,
      onDismiss: dismissable ? hide : undefined,
    },
  )
  // Its view may have found at once that there is nothing to ask.
  if (!isOpen) close()
  return hide
}

/** Screen readers announce a modal by its heading. */
function nameByHeading(modal: Element | null) {
  const heading = modal?.querySelector('h1, h2, h3')?.textContent
  if (heading) modal?.setAttribute('aria-label', heading)
}
