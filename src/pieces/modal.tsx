import { type ComponentType, createContext } from 'preact'
import { type LayerOptions, openLayer } from './layer'

/** The props of a view in a modal. `hide` closes the modal. */
export interface ModalProps {
  hide(): void
}

interface ModalOptions extends Pick<LayerOptions, 'outlivesScreen'> {
  /** Whether a tap outside, Escape and the phone's back button close the modal. */
  dismissable?: boolean
  /** Called once when the modal closes, for whatever reason. */
  onHidden?(): void
}

/** Whether a view is in a modal. Then its title is an `h2`, because the page below has the `h1`. */
export const InModal = createContext(false)

/** Slides a screen over the page. Returns the function that closes it. */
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
        // This function is new in each render, so Preact calls it each time. The label then follows the
        // heading, which may have changed.
        ref={modal => labelByHeading(modal)}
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
  // The view may have called `hide` during its first render, when there was no layer to close yet.
  if (!isOpen) close()
  return hide
}

/** Names the modal after its heading, for screen readers. */
function labelByHeading(modal: Element | null) {
  const heading = modal?.querySelector('h1, h2, h3')?.textContent
  if (heading) modal?.setAttribute('aria-label', heading)
}
