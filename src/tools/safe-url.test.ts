/*
 * Checks which addresses `safeUrl` returns unchanged, and for which it returns undefined.
 */
import { expect, test } from 'vitest'
import { safeUrl } from './safe-url'

test.each([
  'https://shop.example/wine?id=7#notes',
  '//cdn.example/label.png',
  '/products/7',
  'picture.png',
  'mailto:help@shop.example',
  'tel:(401) 555-0142',
  'javascript',
])('%s is a safe link', address => {
  expect(safeUrl(address)).toBe(address)
})

test.each([
  'javascript:alert(1)',
  ' \u0001JaVaScRiPt:alert(1)',
  'java\tscr\nipt:alert(1)',
  'vbscript:msgbox(1)',
  'data:text/html,<script>alert(1)</script>',
  'https://',
  '',
  null,
])('%j is not a safe link', address => {
  expect(safeUrl(address)).toBeUndefined()
})
