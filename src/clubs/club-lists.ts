/** One script with both screens, loaded when a shopper looks at a store's clubs. */
export { ClubWrapper } from './club-wrapper'
export { WineClub } from './wine-club'
