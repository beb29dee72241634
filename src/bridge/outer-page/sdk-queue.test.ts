// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { SdkQueue } from './sdk-queue'

test('an SDK frame that loads a second time gets its set-up and all unanswered read calls again', () => {
  let received: string[] = []
  const newWindow = () => ({
    postMessage: ({ data }: { data: { request_id: string } }) => received.push(data.request_id),
  })
  // Without `isConnected`, the check for `false` in `takes` doesn't match, so this object needs no
  // parent element to append.
  const frame = { contentWindow: newWindow() }
  const queue = new SdkQueue(frame as never)
  const post = (name: string, request_id: string, method?: string) =>
    queue.takes({
      type: `pellmora:${name}_request`,
      data: { request_id, inner_data: { method } },
    })

  expect(post('Cart_isEmpty', 'for the cart')).toBe(false)
  post('SDK_getMerchant', 'too early')
  post('SDK_setAPIHost', 'host')
  expect(received).toEqual([])
  queue.deliver()
  expect(received).toEqual(['host', 'too early'])

  queue.answered('too early')
  post('SDK_doJSON', 'favourite', 'POST')
  post('SDK_doJSON', 'menu', 'GET')
  post('SDK_getParams', 'left open')
  frame.contentWindow = newWindow()
  post('SDK_doJSON', 'while it was gone', 'POST')
  received = []
  // `answerWithFailure` posts to the page's own window, not to the frame, so the failure shows up
  // here and not in `received`.
  const failed = vi.spyOn(window, 'postMessage').mockReturnValue()
  queue.deliver()
  expect(received).toEqual(['host', 'menu', 'left open', 'while it was gone'])
  const types = failed.mock.calls.map(([{ type }]) => type)
  // Only 'favourite' fails: it is a POST that had gone to the old window. 'menu' is a GET, and
  // 'while it was gone' had not been sent yet.
  expect(types).toEqual(['pellmora:SDK_doJSON_response_favourite_error'])
})
