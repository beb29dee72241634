// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { metadata } from './page-metadata'

function setMetaElement(content: string) {
  // Two elements share the name, and only the first gets content. The result is right only if the
  // first match is read.
  document.head.innerHTML = '<meta name="pellmora-object"><meta name="pellmora-object">'
  document.querySelector('meta')?.setAttribute('content', content)
}

// "producers" marks the old format, but names come only from "products", so that case gives {}.
// `false` has no fields and falls back to {}.
test.each([
  ['{"names":["Red"],"brand":"Foo"}', { names: ['Red'], brand: 'Foo' }],
  ['{"products":[{"name":"Red"},{"id":2},{"name":"Gin"}]}', { names: ['Red', 'Gin'] }],
  ['{"producers":[{"name":"Foo"}]}', {}],
  ['{"products":[],"noShow":true}', {}],
  ['false', {}],
])('the products of a page are read from its `<meta>` content: %s', (content, query) => {
  setMetaElement(content)
  expect(metadata.getPageMetaData()).toEqual(query)
})

// "Red wine" fails in JSON.parse. `null` parses, but reading a field of it throws, and so does
// calling `map` on the string "Red".
test.each(['Red wine', 'null', '{"products":"Red"}'])(
  'unreadable content is answered with an error: %s',
  content => {
    setMetaElement(content)
    expect(metadata.getPageMetaData()).toEqual({ error: expect.stringMatching(/./), raw: content })
  },
)

test('a page without the `<meta>` element is answered with an error', () => {
  document.head.innerHTML = ''
  expect(metadata.getPageMetaData()).toEqual({ error: expect.stringMatching(/./) })
})
