/*
 * Fills a small page with a store's name, the client's API key and page id, an event count and a
 * note that the visitor can keep. The markup comes first, then the button handlers, then the
 * loading, so the buttons work while the requests run. The note goes through the widget's storage
 * provider under one key, and the store's data through the client.
 */
import { pageGlobals } from '../pieces/page-globals'

const { pellmoraWidget, Orvix: client } = pageGlobals
const { storageProvider } = pellmoraWidget.utils
const STORE_ID = '64b0c7d1e2f3a4b5c6d7e801'

pellmoraWidget.pageLoaded = async () => {
  document.body.innerHTML = `
    <dl>
      <dt>Store</dt><dd id="store"></dd>
      <dt>Key</dt><dd id="key"></dd>
      <dt>Page</dt><dd id="guid"></dd>
      <dt>Events</dt><dd id="events"></dd>
    </dl>
    <label>A note for this site <input id="note"></label>
    <button id="keep">Keep it</button><button id="read">Read it</button><button id="buy">Buy a bottle</button>`
  const element = (id: string) => document.getElementById(id) as HTMLInputElement
  const read = async () => {
    // A note that was never kept becomes an empty text, because an input given undefined would
    // show that word.
    element('note').value = (await storageProvider.fetch('shelf_note')) ?? ''
  }
  element('keep').onclick = () => storageProvider.store('shelf_note', element('note').value)
  element('read').onclick = read
  element('buy').onclick = () =>
    pellmoraWidget.analytics?.makeCall('purchase', {
      order_id: 'order-1',
      affiliation: STORE_ID,
      total_amount: 24,
      tax: 2,
      items: [],
    })

  element('key').textContent = client.getAPIKey()
  element('guid').textContent = client.getGUID()
  // These loads run one after another, so a rejected one leaves the fields after it empty.
  await read()
  const details = await client.merchants.getDetails(STORE_ID)
  element('store').textContent = details.data?.merchant.name ?? ''
  const events = await client.merchants.getEvents(STORE_ID).on()
  element('events').textContent = String(events.data?.events?.length)
}
