// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test } from 'vitest'
import { DEPLOYERS, WIDGETS } from './widgets'

test('a merchant’s script can extend our classes, and create objects of the new classes right away', () => {
  class OwnClub extends WIDGETS.WineClubPlanInlineWidget {
    toast = () => `Welcome to ${this.getOrigin()}`
  }
  const club = new OwnClub(document.body, { merchantId: 'providence' })
  expect(club.toast()).toBe('Welcome to app://wineclub.providence')
  class OwnBottle extends DEPLOYERS.ProductLocator {
    /**
     * A field of a subclass is set only after the base constructor returns, so a call to
     * `getOrigin` inside that constructor would still get the inherited one.
     */
    override getOrigin = () => `ours://${this.config.productId}`
  }
  const bottle = new OwnBottle(document.body, document.body, { productId: 'barolo' })
  expect(bottle.getOrigin()).toBe('ours://barolo')
})
