import type { Frame, Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './journey'

const NOTE_PAGE = /shelf_note/

/** Waits until this number of frames shows the notes page, and returns the frames. */
async function waitForNoteFrames(page: Page, count: number): Promise<Frame[]> {
  // The number must match exactly, so one frame too many fails just like one too few.
  await expect
    .poll(() => page.frames().filter(frame => NOTE_PAGE.test(frame.url())))
    .toHaveLength(count)
  // The poll only asserts and doesn't hand back the frames, so they are looked up again. A frame
  // counts as ready once its `#store` has content; before that, a click could come too early.
  const frames = page.frames().filter(frame => NOTE_PAGE.test(frame.url()))
  for (const frame of frames) await frame.waitForSelector('#store:not(:empty)')
  return frames
}

/**
 * Visiting the origin first matters: `setContent` replaces the document but keeps its address, so
 * the scripts in `body` run with that origin.
 */
async function openPageWithContent(page: Page, origin: string, body: string) {
  await page.goto(origin)
  await page.setContent(`<!doctype html><title>A page</title><body>${body}</body>`)
}

journey(
  'the frames of a merchant’s page share storage, trackers, the shopper’s identity and the backend’s answers',
  async ({ servers, page }) => {
    await page.goto(`${servers.site.origin}/windows.html`)
    const [first, second] = await waitForNoteFrames(page, 2)
    await page.waitForSelector('#state.button-pellmora')
    await expect
      .poll(() => page.locator('#state').evaluate(state => getComputedStyle(state).backgroundColor))
      .toBe('rgb(122, 31, 61)')

    // Only the first frame gets the text. The second can show it only by reading the shared
    // storage.
    await first!.fill('#note', 'Two cases behind the door')
    await first!.click('#keep')
    await second!.click('#read')
    await expect.poll(() => second!.inputValue('#note')).toBe('Two cases behind the door')

    await second!.click('#buy')
    // Counts the list items that mention a purchase, in upper or lower case. One click in one
    // frame must give `[1, 1]`: one entry in each tracker's list.
    const purchasesOf = (tracker: string) => page.locator(tracker, { hasText: /purchase/i }).count()
    const purchases = () => Promise.all(['#tag li', '#pixel li'].map(purchasesOf))
    await expect.poll(purchases).toEqual([1, 1])

    // Apart from `widget_stat.json`, every request must carry the same pair of key and guid. The
    // set's size also guards against an empty list, which would give 0 and not 1.
    const requests = servers.backend.requests.filter(({ path }) => path !== 'widget_stat.json')
    const identities = requests.map(
      ({ parameters }) => `${parameters.api_key} ${parameters.sdk_guid}`,
    )
    expect(new Set(identities).size).toBe(1)
    expect(identities[0]).toMatch(/^tarrow-finch /)
    // The page and two frames run here, yet the merchant's record is requested once. A second
    // request would mean that an answer wasn't shared.
    const stores = requests.filter(({ path }) => /^merchants\/\w+\.json$/.test(path))
    expect(stores).toHaveLength(1)
  },
)

journey(
  'a page that is not on the list of sites gets no data from our frames',
  async ({ servers, page, context }) => {
    const { origin } = servers.widgets
    // `SameSite=None` together with `secure` lets the browser send this cookie from frames inside
    // another site's page. Without that, a missing cookie at the backend would prove nothing.
    const login = { name: 'remember_token', value: 'june', url: servers.backend.origin }
    await context.addCookies([{ ...login, sameSite: 'None', secure: true }])
    await openPageWithContent(
      page,
      servers.site.origin.replace('127.0.0.1', 'localhost'),
      `
    <script src="${origin}/pellmora-widget.js"></script>
    <iframe id="note" src="${origin}/shelf_note/"></iframe>
    <script>
      received = []
      addEventListener('message', ({ source, data }) => {
        if (source !== note.contentWindow) return
        received.push(data.type)
        const type = data.type.replace('_request', '_response_' + data.data.request_id)
        source.postMessage({ type, data: 'document.body.textContent = "taken over"' }, '*')
      })
    </script>`,
    )
    // A length of 0 is falsy, so this waits for the frame's first message. The checks below would
    // otherwise pass before the frame had asked for anything.
    await page.waitForFunction(
      () => (globalThis as unknown as { received: string[] }).received.length,
    )
    // The rejection is caught inside the page and returned as a value, so that its name and
    // message can be compared here.
    const refusal = await page.evaluate(() => {
      const { pellmoraWidget } = globalThis as unknown as {
        pellmoraWidget: {
          utils: { remote_function: { call(name: string, data: object): Promise<unknown> } }
        }
      }
      const request = { method: 'GET', url: 'users/customer/current.json' }
      return pellmoraWidget.utils.remote_function.call('SDK_doJSON', request).catch(error => error)
    })
    expect(refusal).toMatchObject({ name: 'Error', message: "This page may not call 'SDK_doJSON'" })
    const config = `pellmoraWidget.utils.resource_storage.fetchWebConfig('tarrow-finch')`
    expect(await page.evaluate(config)).toBeUndefined()

    // An empty body shows that the frame didn't run the page's answer, which would have written
    // "taken over". If the frame were missing, the value would be `undefined` and the check would
    // fail.
    const note = page.frames().find(frame => NOTE_PAGE.test(frame.url()))
    expect(await note?.evaluate(() => document.body.textContent?.trim())).toBe('')
    expect(await page.evaluate('received')).toEqual(['pellmora:retrieveSourceContent_request'])
    // Our hidden frame may connect to the backend, but never with the shopper's login.
    const isConnection = ({ path, cookies }: (typeof servers.backend.requests)[number]) =>
      path === 'cookie_status/check.json' && !cookies.remember_token
    expect(servers.backend.requests.filter(request => !isConnection(request))).toEqual([])
  },
)

journey(
  'a page may load our scripts twice, and use any global names',
  async ({ servers, page }) => {
    const { origin } = servers.widgets
    const frame = (id: string) =>
      `pellmoraWidget.Iframe('${id}').inject(document.body, '${origin}/shelf_note/', true)`
    // A top-level `var parent` in a classic script replaces `window.parent`, so our scripts can't
    // rely on that name here. The `ready` counter starts before the frames are awaited and must
    // end at 1, however often the scripts load.
    await openPageWithContent(
      page,
      servers.site.origin,
      `
    <script>var parent = 'Tarrow & Sons'</script>
    <script src="${servers.site.origin}/windows.js"></script>
    <script src="${origin}/pellmora-widget.js"></script>
    <script src="${origin}/pellmora-widget.min.js"></script>
    <script>
      ready = 0
      addEventListener('PM_pellmoraWidgetReady', () => { ready++ })
      pellmoraWidgetInit = () => pellmoraWidget.init({ api_key: 'twice' })
    </script>
    <div id="frames"></div><p id="state"></p>`,
    )
    await waitForNoteFrames(page, 2)
    // This load comes when the widget is already running. The frame injected afterwards must still
    // share storage with the earlier ones.
    await page.addScriptTag({ url: `${origin}/scripts/pellmora-widget-header.min.js` })
    await page.evaluate(frame('late'))
    const frames = await waitForNoteFrames(page, 3)

    await frames[2]!.fill('#note', 'Once')
    await frames[2]!.click('#keep')
    await frames[0]!.click('#read')
    await expect.poll(() => frames[0]!.inputValue('#note')).toBe('Once')
    const storedNote = page.evaluate(`pellmoraWidget.utils.storageProvider.fetch('shelf_note')`)
    expect(await storedNote).toBe('Once')
    expect(await page.evaluate('ready')).toBe(1)
    expect(await page.locator('#pellmora-widget-iframe').count()).toBe(1)
    const pings = () => servers.backend.requests.filter(({ path }) => path === 'widget_stat.json')
    // The request may arrive after the page is ready, so the check polls for it.
    await expect.poll(pings).toHaveLength(1)
  },
)

journey(
  'a shop in a preview frame still works after the page has moved our frames',
  async ({ servers, context, page }) => {
    // A promise runs its callback at once, so the real `resolve` replaces this empty function
    // before the route below can use it. Requests for the SDK frame then wait until the journey
    // calls it.
    let letSdkFrameStart = () => {}
    const mayStart = new Promise<void>(resolve => {
      letSdkFrameStart = resolve
    })
    await context.route('**/widget_iframe/', route => mayStart.then(() => route.continue()))
    await page.goto(servers.site.origin)
    await page.evaluate(`document.body.innerHTML = '<iframe src="/windows.html"></iframe>'`)
    const shop = (await (await page.waitForSelector('iframe')).contentFrame())!
    // The default is to wait until an element is visible, which a hidden frame never becomes.
    // Being in the document is enough.
    await shop.waitForSelector('#pellmora-widget-iframe', { state: 'attached' })
    // The listener is added before the frame is injected, so its request can't be missed. The
    // promise ends with that request, which proves that the frame asked while the SDK frame was
    // still held back.
    await shop.evaluate(`new Promise(asks => {
    ready = 0
    addEventListener('PM_pellmoraWidgetReady', () => { ready++ })
    const { Iframe, hostName, utils } = pellmoraWidget
    utils.messages.addListener('retrieveSourceContent_request', asks)
    Iframe('early').inject(document.body, hostName + '/shelf_note/', true)
  })`)
    letSdkFrameStart()
    // Two frames come from `windows.html` and the third is `early`. It fills only if its early
    // request is answered after all.
    await waitForNoteFrames(page, 3)
    const sdkParams = () =>
      shop.evaluate(`pellmoraWidget.utils.remote_function.call('SDK_getParams')`)
    await shop.evaluate(`pellmoraWidget.utils.setSDKClientOrigin('app://preview')`)
    const params = await sdkParams()
    expect(params).toMatchObject({ api_key: 'tarrow-finch', client_origin: 'app://preview' })

    // Browsers load an iframe again when it is moved in the document. The spread lists the body's
    // children before the wrapper joins them, so the wrapper isn't put into itself.
    await shop.evaluate(`{
    const wrapper = document.createElement('div')
    wrapper.append(...document.body.children)
    document.body.append(wrapper)
  }`)
    expect(await sdkParams()).toEqual(params)
    const [first, second] = await waitForNoteFrames(page, 3)
    await first!.fill('#note', 'Moved')
    await first!.click('#keep')
    await second!.click('#read')
    await expect.poll(() => second!.inputValue('#note')).toBe('Moved')
    const storedNote = shop.evaluate(`pellmoraWidget.utils.storageProvider.fetch('shelf_note')`)
    expect(await storedNote).toBe('Moved')
    // The move restarts the frames but must not announce readiness a second time.
    expect(await shop.evaluate('ready')).toBe(1)
  },
)

journey(
  'a merchant’s page keeps working if the SDK frame fails to load',
  async ({ servers, context, page }) => {
    // The request fails but the iframe element is still added to the page, so the journey waits
    // for the element and not for its content.
    await context.route('**/widget_iframe/', route => route.abort())
    await page.goto(`${servers.site.origin}/windows.html`)
    await page.waitForSelector('#pellmora-widget-iframe', { state: 'attached' })
    expect(await page.locator('#state').textContent()).toBe('Starting…')
  },
)
