/*
 * Builds a small merchant's page around a `BaseWidget` and checks what passes between page and
 * frame: callbacks and their answers, colours, and the address with its history. The page notes
 * what it is told in the list `#told`, which the journey compares later. The steps share one
 * browser history, so each step back relies on the entries made by the steps before it.
 */
import { expect } from 'vitest'
import { journey } from './journey'

const OUR_STORE_ID = '64b0c7d1e2f3a4b5c6d7e801'
const OTHER_STORE_ID = '64b0c7d1e2f3a4b5c6d7e802'

journey(
  'a widget uses the callbacks, colours and browser history of the merchant’s page',
  async ({ servers, page }) => {
    // The widget's name begins the parameter's name: `Events` reads `EventsLocationHash`. The link
    // is encoded because it has a `#` and slashes of its own.
    const linkToOtherStore = encodeURIComponent(`#/widget/${OTHER_STORE_ID}/event/Sherry`)
    await page.goto(`${servers.site.origin}/#&EventsLocationHash=${linkToOtherStore}`)
    // `setContent` replaces the document but keeps the address, so the widget finds the link from
    // `goto` when it starts.
    await page.setContent(`<!doctype html><title>Our evenings</title><body>
    <script src="${servers.widgets.origin}/pellmora-widget-bundle.js"></script>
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
          widget_url_hash: '#/widget/${OUR_STORE_ID}/events',
          // A function can't be sent to the frame: it is left out of the settings.
          initialization_params: { unsendable: () => {} },
          on_ready: ready => {
            tell('ready')
            ready.makeCall('canUseExternalCheckout', true)
          },
        })
        widget.registerMessages(['goToCheckout'])
        // Merchants can set a callback by a method or as a property. The second callback replaces the first.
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
    // Custom elements ask the widget that `__currentWidgetName` names to open a product, for example.
    const widgetOfElements = frame.locator('body').evaluate('pellmoraWidget.__currentWidgetName')
    expect(await widgetOfElements).toBe('Events')
    const store = frame.getByRole('heading', { name: 'Store 1' })
    // Reads the colour that the browser really applies inside the frame, so it shows that the
    // page's colour scheme has arrived there.
    const color = () => store.evaluate(title => getComputedStyle(title).color)
    await expect.poll(color).toBe('rgb(1, 2, 3)')

    await button('Buy a ticket').click()
    // The answer of the page's callback travels back into the frame. “sold Sherry” also proves
    // that the second callback is in use, as the first would give “sold out”.
    await frame.getByText('sold Sherry').waitFor()
    // Calls the same callback from the page, under the widget's name and the message's name joined
    // by `_`.
    const buyPortTicket = `pellmoraWidget.utils.remote_function.call('Events_goToCheckout', { event: { id: 'Port' } }, true)`
    expect(await page.evaluate(buyPortTicket)).toBe('sold Port')
    // Some merchants' pages still set the callback in this older way.
    await page.evaluate(`widget.goToCheckoutCallback = () => 'closed today'`)
    expect(await page.evaluate(buyPortTicket)).toBe('closed today')
    await button('Leave').click()
    await page.getByText('goToState').waitFor()
    const reports = () => page.locator('#told li').allTextContents()
    // Compares the whole list, so a report that comes twice or in another order fails too.
    expect(await reports()).toEqual(['started', 'ready', 'goToState'])

    await button('All evenings').click()
    await button('Rioja').click()
    await evening('Rioja').waitFor()
    // The link is encoded within the page's address, so it must be decoded before it can be
    // compared: `%23%2Fwidget` becomes `#/widget`.
    const address = () => decodeURIComponent(page.url())
    await expect.poll(address).toContain(`#/widget/${OUR_STORE_ID}/event/Rioja`)
    // After two quick steps back, both steps forward still work.
    await page.goBack()
    await page.goBack()
    // The history is now Sherry, the list, Rioja. Two steps back from Rioja pass the list and end
    // at Sherry.
    await evening('Sherry').waitFor()
    expect(address()).toContain(`#/widget/${OUR_STORE_ID}/event/Sherry`)
    await page.goForward()
    // Waiting for the list here shows that the first step forward stopped there and didn't skip to
    // Rioja.
    await button('Rioja').waitFor()
    await page.goForward()
    await evening('Rioja').waitFor()

    // These links name another store. They open the event at this page's own store.
    for (const name of ['Port', 'Madeira']) {
      const link = encodeURIComponent(`#/widget/${OTHER_STORE_ID}/event/${name}`)
      // Each new hash adds an entry to the history, which is why one step back from Madeira leads
      // to Port below.
      await page.evaluate(`location.hash = '&EventsLocationHash=${link}'`)
      await evening(name).waitFor()
    }
    await page.goBack()
    await evening('Port').waitFor()
    // “Store 1” is still shown although both links named the other store.
    expect(await store.isVisible()).toBe(true)

    // An outdated link opens the first screen, and the back button still works from there.
    const link = encodeURIComponent(`#/widget/${OUR_STORE_ID}/cocktails`)
    await page.evaluate(`location.hash = '&EventsLocationHash=${link}'`)
    await button('Rioja').waitFor()
    await expect.poll(address).toContain(`#/widget/${OUR_STORE_ID}/events`)
    await page.goBack()
    // The corrected address must have taken the place of the outdated one. If it had been added as
    // a new entry, this step back would land on the outdated link and not on Port.
    await evening('Port').waitFor()

    // Page builders move elements, which makes the browser reload their frames.
    await page.evaluate('document.body.append(table)')
    // The reloaded frame starts afresh, so the page has to send it the colours again.
    await expect.poll(color).toBe('rgb(1, 2, 3)')
    // Still the three reports from before: the reload must not call `on_ready` a second time,
    // which would add another “ready”.
    expect(await reports()).toHaveLength(3)
  },
)
