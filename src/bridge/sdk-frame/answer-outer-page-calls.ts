import { provideWebStorage } from '../web-storage-provider'
import { answerSdkCalls } from './answer-sdk-calls'

/**
 * For a page of ours that is opened without a merchant's page: answers the calls that would go to that page.
 */
export function answerOuterPageCalls() {
  answerSdkCalls()
  provideWebStorage()
}
