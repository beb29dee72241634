import { provideWebStorage } from '../web-storage-provider'
import { answerForSdkFrame } from './answer-for-sdk-frame'

/**
 * For a page of ours that is opened without a merchant's page: answers the calls that would go to that page.
 */
export function answerWithoutOuterPage() {
  answerForSdkFrame()
  provideWebStorage()
}
