// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { closeLayersWhenRemoved } from './close-layers-when-removed'
import { openModal } from './modal'

test('when a merchant’s script removes the shop from the page, an open modal closes', async () => {
  document.body.innerHTML = '<main><section id="shop"></section></main>'
  closeLayersWhenRemoved('shop')
  openModal(() => null, { outlivesScreen: true })
  // This change happens while the shop is still in the page, so the observer runs but must leave
  // the modal open.
  document.querySelector('main')!.append(document.createElement('p'))
  // Mutation observers report in a microtask, so one awaited promise is enough for the callback to
  // run.
  await Promise.resolve()
  expect(document.querySelectorAll('.pm-layer')).toHaveLength(1)

  document.querySelector('main')!.innerHTML = '<h1>About us</h1>'
  await Promise.resolve()
  expect(document.body.innerHTML).toBe('<main><h1>About us</h1></main>')
})
