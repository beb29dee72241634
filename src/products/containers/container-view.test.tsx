// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import '../../../tests/without-layout'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import type { ContainerRecord } from '../../client/records/container'
import { mount, redraw } from '../../view/redraw'
import { ContainerView } from './container-view'

let backend: Backend
let unmount = () => {}
beforeEach(async () => {
  backend = await startTestBackend()
})
// Unmounting cancels any drawing that is still pending and removes the view's `resize` listener,
// so that neither carries over into the next test.
afterEach(() => {
  unmount()
  backend.close()
})

/**
 * With a null title `params` is null too, and without texts `nodes` is an empty list. The view has
 * to accept both.
 */
const createContainer = (title: string | null, ...texts: string[]) =>
  ({
    type: 'tiles',
    params: title && { title },
    containers: null,
    nodes: texts.map(text => ({ type: 'text', params: { text } })),
  }) as unknown as ContainerRecord

test('containers that are added later are shown, even without a title', async () => {
  let containers = [createContainer(null, 'Reds')]
  const page = () => <ContainerView container={{ type: 'vertical_list', containers }} />
  unmount = mount(page, document.body)
  expect(document.body.textContent).toBe('Reds')
  containers = [
    createContainer(null, 'Reds'),
    createContainer(null),
    createContainer(null, 'Whites'),
    createContainer(null, 'Gins'),
  ]
  // The first drawing had one container, so none was left to draw. This update finds 1 of 4 drawn
  // and starts the drawing again. It adds one container per timer, so the full text appears only
  // after some steps, hence the polling.
  redraw()
  await expect.poll(() => document.body.textContent).toBe('RedsWhitesGins')
})

test('an empty container shows no title', () => {
  const createTitled = (title: string, more: object) => ({
    type: 'vertical_list' as const,
    params: { title, show_container_title: true },
    ...more,
  })
  // `isSupportedNode` rejects this type, so a container that holds only such nodes counts as
  // empty.
  const unknownNodes = [{ type: 'hologram', params: {} }] as never
  const inner = [
    createTitled('Reds', { nodes: [] }),
    createTitled('Whites', { nodes: unknownNodes }),
  ]
  const container = createTitled('Home', {
    containers: [createTitled('Cellar', { containers: inner })],
  })
  unmount = mount(() => <ContainerView container={container} />, document.body)
  expect(document.body.textContent).toBe('')
})

test('a tap on a text is counted, with the titles of the containers around the text', async () => {
  const home = { title: 'Home' }
  // The container in the middle has no title, so the reported path goes straight from "Home" to
  // "Reds".
  const containers = [
    { ...createContainer(null), containers: [createContainer('Reds', 'From Piedmont')], nodes: [] },
  ]
  const page = () => (
    <ContainerView container={{ type: 'vertical_list', params: home, containers }} />
  )
  unmount = mount(page, document.body)
  document.querySelector<HTMLElement>('.container-node span')!.click()
  // The node has no `track_views`, so no view is reported besides the click.
  await expect.poll(() => backend.requests.length).toBe(1)
  expect(JSON.stringify(backend.requests[0]!.parameters)).toContain('["Home","Reds"]')
})

// Times without a zone are read and shown in local time, so the texts are the same in any time
// zone. A missing end gives an invalid date, and only the start is shown.
test.each([
  ['2027-01-11T18:00', '2027-01-11T20:30', 'January 11, 2027 6:00PM - 8:30PM'],
  ['2027-01-11T00:00', '2027-01-12T23:00', 'January 11, 2027 12:00AM - January 12 11:00PM'],
  ['2027-01-11T18:00', undefined, 'January 11, 2027 6:00PM'],
])('the tile of an event from %s to %s shows the date and time', (start_time, end_time, text) => {
  const nodes = [{ type: 'event', params: { start_time, end_time } }] as never
  unmount = mount(() => <ContainerView container={{ type: 'tiles', nodes }} />, document.body)
  expect(document.body.textContent).toBe(text)
})
