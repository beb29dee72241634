// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { SdkMail } from './sdk-mail'

test('a frame that starts anew hears again for whom it works, and what it left open', () => {
  let heard: string[] = []
  // Each call gives a new object, because `takes` compares windows by identity to tell whether the
  // frame still listens.
  const start = () => ({
    postMessage: ({ data }: { data: { request_id: string } }) => heard.push(data.request_id),
  })
  const frame = { contentWindow: start() }
  const mail = new SdkMail(frame as never)
  const say = (name: string, request_id: string, method?: string) =>
    mail.takes({ type: `pellmora:${name}_request`, data: { request_id, inner_data: { method } } })

  expect(say('Cart_isEmpty', 'for the cart')).toBe(false)
  say('SDK_getMerchant', 'too early')
  say('SDK_setAPIHost', 'host')
  expect(heard).toEqual([])
  mail.deliver()
  // 'host' comes first although it was said second: `deliver` sends the identity before the open
  // calls.
  expect(heard).toEqual(['host', 'too early'])

  mail.answered('too early')
  say('SDK_doJSON', 'favourite', 'POST')
  say('SDK_doJSON', 'menu', 'GET')
  say('SDK_getParams', 'left open')
  // The listener is still the old window, so the next POST is kept with `isSent` false. `deliver`
  // therefore sends it rather than failing it, unlike 'favourite'.
  frame.contentWindow = start()
  say('SDK_doJSON', 'while it was gone', 'POST')
  heard = []
  const failed = vi.spyOn(window, 'postMessage').mockReturnValue()
  mail.deliver()
  expect(heard).toEqual(['host', 'menu', 'left open', 'while it was gone'])
  const types = failed.mock.calls.map(([{ type }]) => type)
  expect(types).toEqual(['pellmora:SDK_doJSON_response_favourite_error'])
})
