// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { mayEmbed } from './embedding'

test('a site may show our pages in a frame only if the list has its exact origin', async () => {
  // One file serves all schemes and ports of a host. Origins are compared as whole words, so the
  // https origin without a port is refused, though the first line begins with it.
  const fileText = 'https://shop.example:8443\nhttp://shop.example\n'
  vi.stubGlobal('fetch', async (address: string) => {
    if (address === '/sites/shop.example.txt') return new Response(fileText)
    // A failed request counts as an empty file, so the answer is false and not a rejection.
    if (address === '/sites/lost.example.txt') throw new TypeError('Failed to fetch')
    // A host’s error page for a missing file may contain the requested name.
    return new Response('Nothing for https://stranger.example here', { status: 404 })
  })
  const origins = [
    'https://shop.example:8443',
    'http://shop.example',
    'https://shop.example',
    'https://shop.example:9000',
    'https://stranger.example',
    'https://lost.example',
  ]
  const answers = await Promise.all(origins.map(mayEmbed))
  expect(origins.filter((_, index) => answers[index])).toEqual(origins.slice(0, 2))
  vi.unstubAllGlobals()
})
