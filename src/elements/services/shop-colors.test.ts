// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { color_scheme } from '../../bridge/colors/color-scheme'
import { DEFAULT_COLORS } from '../../bridge/colors/default-colors'
import { BaseWidget } from '../../widgets/base-widget'
import { followShopColors } from './shop-colors'

test('elements change their colours with the shop, but for those that the page gives them', () => {
  const shopIn = (color: string) =>
    BaseWidget.setColorScheme({ ...DEFAULT_COLORS, pm_yellow: color, pm_main_alt: color })
  const shown = () => ['pm_yellow', 'pm_main_alt'].map(color_scheme.getColor)
  shopIn('#111111')
  followShopColors()
  expect(shown()).toEqual(['#111111', '#111111'])
  color_scheme.update({ pm_yellow: '#333333' })
  shopIn('#222222')
  expect(shown()).toEqual(['#333333', '#222222'])
})
