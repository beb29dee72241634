// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { expect, test } from 'vitest'
import { register } from '../../bridge/remote-function'
import { API_ERROR } from '../../client/api-result'
import { chosenStoreId, forgetRemovedStore, rememberStore } from './chosen-store'

let answer: { result: number }
// The handler reads `answer` only when it is called, so each row can set its own result without
// registering again.
register('retrieveSourceContent', async () => answer)

test.each([
  ['is forgotten if the backend no longer has it', API_ERROR.mongoDocumentNotFoundError, undefined],
  ['stays if it still exists, even on another site', API_ERROR.success, 'newport'],
  ['stays if the backend fails', API_ERROR.unknownError, 'newport'],
])('a remembered store %s', async (_, result, remembered) => {
  answer = { result }
  rememberStore('newport')
  // The list must not contain 'newport', because `forgetRemovedStore` returns before it asks the
  // backend if the site has the remembered store.
  await forgetRemovedStore(['providence'])
  expect(chosenStoreId()).toBe(remembered)
})
