/** The list of clubs and the page of one club are in one script, which loads when a shopper opens either. */
export { ClubPage } from './club-page'
export { WineClubList } from './wine-club-list'
