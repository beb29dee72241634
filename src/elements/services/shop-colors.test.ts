// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { color_scheme } from '../../bridge/colors/color-scheme'
import { DEFAULT_COLORS } from '../../bridge/colors/default-colors'
import { BaseWidget } from '../../widgets/base-widget'
import { takeShopColors } from './shop-colors'

test('elements change their colours with the shop, until the page gives them its own', () => {
  const shopIn = (pm_yellow: string) => BaseWidget.setColorScheme({ ...DEFAULT_COLORS, pm_yellow })
  const shown = () => color_scheme.getColor('pm_yellow')
  shopIn('#111111')
  takeShopColors()
  expect(shown()).toBe('#111111')
  shopIn('#222222')
  expect(shown()).toBe('#222222')
  color_scheme.update({ pm_yellow: '#333333' })
  shopIn('#444444')
  expect(shown()).toBe('#333333')
})
