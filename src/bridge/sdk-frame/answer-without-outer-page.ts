import { provideWebStorage } from '../web-storage-provider'
import { answerForSdkFrame } from './answer-for-sdk-frame'

/** For a page of ours that is opened by itself: what it asks of a merchant's page it is told here. */
export function answerWithoutOuterPage() {
  answerForSdkFrame()
  provideWebStorage()
}
