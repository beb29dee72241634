// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { color_scheme } from '../bridge/colors/color-scheme'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { call } from '../bridge/remote-function'
import { registerDesignPreview } from './design-preview'

test('a colour that a merchant tries out also changes a store info widget on the same page', async () => {
  const [setColorScheme, showLogo] = [vi.fn(), vi.fn()]
  registerDesignPreview(showLogo)
  await call('changeClassData', { name: 'pm_yellow', color: 'navy' })
  // The widget joins the page only now, so the first colour reached just the shared scheme: the
  // handler's optional call skips a widget that is absent.
  pellmoraWidget.storeInfo = { setColorScheme }
  await call('changeClassData', { name: 'pm_header', color: 'gold' })
  expect(color_scheme.getColorScheme()).toMatchObject({ pm_yellow: 'navy', pm_header: 'gold' })
  // The widget receives only the colour that has just changed, while the scheme above has kept
  // both `pm_yellow` and `pm_header`.
  expect(setColorScheme.mock.calls).toEqual([[{ pm_header: 'gold' }]])
  await call('changeLogoData', { name: 'The Harbour Cellar' })
  expect(showLogo).toHaveBeenCalledWith({ name: 'The Harbour Cellar' })
})
