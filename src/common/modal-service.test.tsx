// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { analytics } from './analytics'
import type { ModalProps } from './modal'
import { ModalService } from './modal-service'

vi.spyOn(analytics(), 'trackView').mockReturnValue()

test('a modal that closes itself late leaves the next one alone', () => {
  const modals = new ModalService()
  let hideFirst = () => {}
  modals.showModal(({ hide }: ModalProps) => {
    hideFirst = hide
    return null
  }, 'first')
  modals.hide()
  modals.showModal(() => null, 'second')
  hideFirst()
  expect(modals.isVisible()).toBe(true)
})
