import { expect } from 'vitest'
import { journey } from './journey'

journey(
  'a store’s own page tells where it delivers and for how much, and dials',
  async ({ context, page, world }) => {
    world.backend.faults.break('merchants.getDetails', 500)
    await page.goto(`${world.site.origin}/shop/store.html`)
    const store = page.frameLocator('#pellmora-store-info-iframe')
    const button = (name: string) => store.getByRole('button', { name, exact: true })
    await store.getByText('The store didn’t load').waitFor()
    world.backend.faults.heal()
    await button('Try again').click()

    await button('1').press('Enter')
    await store.getByText('$5.99 Delivery Fee. Free Delivery Above: $50').waitFor()
    await button('All').press('Enter')
    await store.getByText('Delivery Fee.').waitFor({ state: 'detached' })

    const map = context.waitForEvent('request', request => request.url().includes('Wickenmoor'))
    await button('118 Wickenmoor Street, Providence, RI 02903').click()
    await map
    await page.evaluate(
      `pellmoraWidget.storeInfoWidget.onPhoneClicked(phone => { document.title = phone })`,
    )
    await button('(401) 555-0118').click()
    await expect.poll(() => page.title()).toBe('4015550118')
  },
)
