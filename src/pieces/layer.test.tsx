// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { focusAfterLayersClose, openLayer } from './layer'

// Browsers of early 2022 don't support `inert`, and neither does this test's document. There the layer
// itself must keep the focus inside.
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

  // Two layers are open, and the lower layer closes first. Afterwards the focus must still return to the
  // page's button.
  const box = () => <div class="box" tabIndex={-1} />
  const closeFirst = openLayer(box, { className: 'test' })
  const closeSecond = openLayer(box, { className: 'test' })
  closeFirst()
  closeSecond()
  expect(document.activeElement).toBe(button)

  // While a layer is open, the heading of a new screen asks for the focus. It must get the focus when the
  // layer closes.
  const closeAgain = openLayer(box, { className: 'test' })
  focusAfterLayersClose(document.querySelector('h1')!)
  closeAgain()
  expect(document.activeElement?.textContent).toBe('Thank you')
})
