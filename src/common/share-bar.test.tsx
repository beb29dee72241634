// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { mount } from '../view/redraw'
import { ShareBar } from './share-bar'

// The page's URL already has a query, so the product's id has to follow with `&`, and decoding `u`
// must give back the whole link.
test('a shared link keeps the parameters of the merchant’s page', () => {
  const baseUrl = 'https://shop.example/?page=wine'
  mount(() => <ShareBar baseUrl={baseUrl} type="product" id="42" />, document.body)
  const { search } = new URL(document.querySelector('a')!.href)
  expect(new URLSearchParams(search).get('u')).toBe(`${baseUrl}&product-id=42`)
})
