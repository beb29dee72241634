/** The phone app brings them together, when somebody looks at a store's clubs. */
export { ClubWrapper } from './club-wrapper'
export { WineClub } from './wine-club'
