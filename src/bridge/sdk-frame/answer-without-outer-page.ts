import { provideWebStorage } from '../web-storage-provider'
import { answerForSdkFrame } from './answer-for-sdk-frame'

/** Answers the calls that a merchant's page would answer, when a page of ours is opened by itself. */
export function answerWithoutOuterPage() {
  answerForSdkFrame()
  provideWebStorage()
}
