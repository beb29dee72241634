// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { color_scheme } from '../../bridge/colors/color-scheme'
import { DEFAULT_COLORS } from '../../bridge/colors/default-colors'
import { BaseWidget } from '../../widgets/base-widget'
import { followShopColors } from './shop-colors'

test('a colour that the page has set stays when the shop’s colours change', () => {
  const setShopColor = (color: string) =>
    BaseWidget.setColorScheme({ ...DEFAULT_COLORS, pm_yellow: color, pm_main_alt: color })
  const elementColors = () => ['pm_yellow', 'pm_main_alt'].map(color_scheme.getColor)
  setShopColor('#111111')
  followShopColors()
  expect(elementColors()).toEqual(['#111111', '#111111'])
  color_scheme.update({ pm_yellow: '#333333' })
  // The elements took #111111 for both keys from the shop. `pm_yellow` now reads #333333, so it
  // counts as set by the page and is left alone, while `pm_main_alt` still reads #111111 and takes
  // #222222.
  setShopColor('#222222')
  expect(elementColors()).toEqual(['#333333', '#222222'])
})
