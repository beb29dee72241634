export { markOpenPopUp as pageCovered } from './mark-open-pop-up'
export { answerShowPart as showPart } from './show-part'
