// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { focusAfterLayersClose, openLayer } from './layer'

// The test's document doesn't support `inert`, like browsers of early 2022.
test('the focus stays in a layer until the layer closes', () => {
  document.body.innerHTML = '<main><button>Order</button><h1 tabindex="-1">Thank you</h1></main>'
  const button = document.querySelector('button')!
  button.focus()
  const close = openLayer(() => <div class="box" tabIndex={-1} />, { className: 'test' })
  expect(document.activeElement?.className).toBe('box')
  button.focus()
  expect(document.activeElement?.className).toBe('box')
  close()
  expect(document.activeElement).toBe(button)
  expect(button.closest('[inert]')).toBeNull()

  // A button in the first layer has opened the second layer, and the first layer closes earlier.
  const box = () => <div class="box" tabIndex={-1} />
  const closeFirst = openLayer(box, { className: 'test' })
  const closeSecond = openLayer(box, { className: 'test' })
  closeFirst()
  closeSecond()
  expect(document.activeElement).toBe(button)

  // A new screen has rendered while the layer was open.
  const closeAgain = openLayer(box, { className: 'test' })
  focusAfterLayersClose(document.querySelector('h1')!)
  closeAgain()
  expect(document.activeElement?.textContent).toBe('Thank you')
})
