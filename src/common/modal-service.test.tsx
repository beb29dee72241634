// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { ModalProps } from '../pieces/modal'
import { ModalService } from './modal-service'

vi.spyOn(tracker(), 'trackView').mockReturnValue()

test('a modal that closes itself at once does not block the next modal', () => {
  const modals = new ModalService()
  // `hide` runs during the first drawing, before `openModal` has returned. If the service then
  // still stored the handle, it would count the closed modal as open and refuse the next one.
  modals.showModal(({ hide }: ModalProps) => {
    hide()
    return null
  }, 'answered already')
  expect(document.querySelector('[role="dialog"], [inert]')).toBeNull()
  expect(modals.showModal(() => null, 'next')).toBe(true)
  modals.hide()
})

test('a closed modal can’t close the next modal', () => {
  const modals = new ModalService()
  // Keeps the first modal's own `hide` beyond its life, as a late callback in a view could.
  // Calling it later must leave the service's handle for the second modal alone.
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
