export { ClubWrapper } from './club-wrapper'
export { WineClub } from './wine-club'
