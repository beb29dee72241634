import { expect } from 'vitest'
import { journey } from './journey'

const OURS = '64b0c7d1e2f3a4b5c6d7e801'
const OTHERS = '64b0c7d1e2f3a4b5c6d7e802'

journey(
  'a widget’s page and the merchant’s page share calls, colours and history',
  async ({ world, page }) => {
    const linked = encodeURIComponent(`#/widget/${OTHERS}/event/Sherry`)
    await page.goto(`${world.site.origin}/#&EventsLocationHash=${linked}`)
    await page.setContent(`<!doctype html><title>Our evenings</title><body>
    <script src="${world.widgets.origin}/pellmora-widget-bundle.js"></script>
    <div id="table"></div><ol id="told"></ol>
    <script>
      tell = text => told.append(Object.assign(document.createElement('li'), { textContent: text }))
      pellmoraWidgetInit = () => pellmoraWidget.init({ api_key: 'evenings' })
      addEventListener('PM_EventsReady', () => tell('started'))
      addEventListener('PM_pellmoraWidgetReady', () => {
        const { BaseWidget, hostName } = pellmoraWidget
        BaseWidget.setColorScheme({ pm_yellow: 'rgb(1, 2, 3)' })
        widget = new BaseWidget({
          name: 'Events',
          element: 'table',
          iframe_id: 'tasting-table',
          widget_base_url: hostName + '/tasting_table',
          widget_url_hash: '#/widget/${OURS}/events',
          initialization_params: { onlyHere: () => {} },
          on_ready: ready => {
            tell('ready')
            ready.makeCall('canUseExternalCheckout', true)
          },
        })
        widget.registerMessages(['goToCheckout'])
        widget.onGoToCheckout(() => 'sold out')
        widget.onGoToCheckout = ({ event }) => 'sold ' + event.id
        widget.onPerformAction(action => tell(action))
      })
    </script>`)
    const frame = page.frameLocator('#tasting-table')
    const evening = (name: string) =>
      frame.getByRole('heading', { name: `An evening with ${name}` })
    const button = (name: string) => frame.getByRole('button', { name })

    // A link that was made for another store opens the same event at this store.
    await evening('Sherry').waitFor()
    const hearsElements = frame.locator('body').evaluate('pellmoraWidget.__currentWidgetName')
    expect(await hearsElements).toBe('Events')
    const store = frame.getByRole('heading', { name: 'Store 1' })
    const color = () => store.evaluate(title => getComputedStyle(title).color)
    await expect.poll(color).toBe('rgb(1, 2, 3)')

    await button('Buy a ticket').click()
    await frame.getByText('sold Sherry').waitFor()
    const buyPort = `pellmoraWidget.utils.remote_function.call('Events_goToCheckout', { event: { id: 'Port' } }, true)`
    expect(await page.evaluate(buyPort)).toBe('sold Port')
    // Older merchants' pages set the callback's field directly.
    await page.evaluate(`widget.goToCheckoutCallback = () => 'closed today'`)
    expect(await page.evaluate(buyPort)).toBe('closed today')
    await button('Leave').click()
    await page.getByText('goToState').waitFor()
    const told = () => page.locator('#told li').allTextContents()
    expect(await told()).toEqual(['started', 'ready', 'goToState'])

    await button('All evenings').click()
    await button('Rioja').click()
    await evening('Rioja').waitFor()
    const address = () => decodeURIComponent(page.url())
    await expect.poll(address).toContain(`#/widget/${OURS}/event/Rioja`)
    // After two quick steps back, both steps forward still work.
    await page.goBack()
    await page.goBack()
    await evening('Sherry').waitFor()
    expect(address()).toContain(`#/widget/${OURS}/event/Sherry`)
    await page.goForward()
    await button('Rioja').waitFor()
    await page.goForward()
    await evening('Rioja').waitFor()

    // Links within the page and the back button also keep the store.
    for (const name of ['Port', 'Madeira']) {
      const link = encodeURIComponent(`#/widget/${OTHERS}/event/${name}`)
      await page.evaluate(`location.hash = '&EventsLocationHash=${link}'`)
      await evening(name).waitFor()
    }
    await page.goBack()
    await evening('Port').waitFor()
    expect(await store.isVisible()).toBe(true)

    // An outdated link opens the first screen, and the back button still works from there.
    const link = encodeURIComponent(`#/widget/${OURS}/cocktails`)
    await page.evaluate(`location.hash = '&EventsLocationHash=${link}'`)
    await button('Rioja').waitFor()
    await expect.poll(address).toContain(`#/widget/${OURS}/events`)
    await page.goBack()
    await evening('Port').waitFor()

    // Page builders move elements, which makes the browser reload their frames.
    await page.evaluate('document.body.append(table)')
    await expect.poll(color).toBe('rgb(1, 2, 3)')
    expect(await told()).toHaveLength(3)
  },
)
