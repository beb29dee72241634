/**
 * The `window.name` of a frame that a merchant's page has added before it knows the frame's route. The page in
 * the frame asks for the route: see `src/widgets/early-frame.ts`.
 */
export const EARLY_FRAME_NAME = 'pellmora-early'
