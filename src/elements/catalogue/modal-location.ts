/**
 * Where on the screen the dialog to change the address opens. Merchants' pages set one of these numbers as the
 * attribute `modal-location` of `<pm-elements.offer-type-offers-container>`.
 */
export const ModalLocation = { center: 0, underElement: 1 } as const
