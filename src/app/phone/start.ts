import { COLOR_SHEET, color_scheme } from '../../bridge/colors/color-scheme'
import { unheard } from '../../tools/unheard'
import { mount } from '../../view/refresh'
import { States } from '../../view/states'
import { PhoneApp } from './phone-app'
import { phoneScreens } from './phone-screens'
import type { PhoneStates } from './phone-states'
import { phoneStates } from './states'

/** The app from its first moment on. */
export function startPhoneApp(page: HTMLElement) {
  phoneStates.provide(() => new States<PhoneStates>(phoneScreens, { fallback: '/', remembers: 3 }))
  page.appendChild(document.createElement('style')).id = COLOR_SHEET
  color_scheme.update()
  mount(PhoneApp, page.appendChild(document.createElement('main')))
  unheard(phoneStates().start())
}
