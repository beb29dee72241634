// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { render } from 'preact'
import { expect, test } from 'vitest'
import type { ContainerRecord } from '../../../client/records/container'
import '../../../view/redraw'
import { Container } from './container'

// The `event` node stands for a type with nothing to show: its box stays empty but keeps its width
// of 200px, while the text's box sets no width. The check polls because `vertical_list` hands its
// items to `RenderGradually`.
test('an item that can’t be shown keeps its place beside the others', async () => {
  const event = { type: 'event', params: { title: 'Tasting', width: '200px' } }
  const text = { type: 'text', params: { text: 'New in' } }
  const container = { type: 'vertical_list', nodes: [event, text] } as ContainerRecord
  render(<Container container={container} />, document.body)
  const boxes = () => [...document.querySelectorAll<HTMLElement>('.pm-node')]
  await expect
    .poll(() => boxes().map(({ textContent, style }) => [textContent, style.width]))
    .toEqual([
      ['', '200px'],
      ['New in', ''],
    ])
})
