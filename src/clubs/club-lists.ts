/** One script with both screens, loaded when a shopper looks at a store's clubs. */
export { ClubPage } from './club-page'
export { WineClubList } from './wine-club-list'
