import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { createServer } from 'node:http'
import { setTimeout as sleep } from 'node:timers/promises'
import { closeServer, openServer } from '../stand-ins/local-server'

const RETRY_TIMEOUT_MS = 30_000
/** Returns in the browser whether an animation moves the element, or an element around it. */
const IS_MOVING_SCRIPT = `return document.getAnimations().some(({ playState, effect }) =>
  playState === 'running' && effect.target.contains(arguments[0]))`
/** Returns in the browser whether a tap would reach the element, because no other element covers it. */
const IS_UNCOVERED_SCRIPT = `const { x, y, width, height } = arguments[0].getBoundingClientRect()
  return arguments[0].contains(document.elementFromPoint(x + width / 2, y + height / 2))`
/** High enough for the whole page. */
const WINDOW_SIZE = { width: 1200, height: 3000 }
/** About what an iPhone's browser shows of a page. WebKit's own window can't be narrower. */
export const PHONE_SIZE = { width: 447, height: 700 }
/**
 * Scrolls the page in the browser until this height is in the middle of the window. The driver can't scroll to an
 * element in another site's frame.
 */
const SCROLL_SCRIPT = `const top = arguments[0]?.getBoundingClientRect().top ?? 0
  scrollBy({ top: top + arguments[1] - innerHeight / 2, behavior: 'instant' })`
/** The key of an element's id in WebDriver's messages. The WebDriver standard prescribes this text. */
const ELEMENT_ID_KEY = 'element-6066-11e4-a52e-4f735466cecf'

type ElementReference = Record<typeof ELEMENT_ID_KEY, string>

/**
 * Controls WebKit by the WebDriver protocol. As on shoppers' devices, WebKit blocks the cookies of frames from
 * other sites. Each method's `frame` is a frame's id, or empty for the page itself.
 */
export class WebKit {
  private readonly processes: ChildProcess[] = []
  private sessionUrl = ''
  private size = WINDOW_SIZE

  async open(driver: string, size = WINDOW_SIZE) {
    this.size = size
    const depth = `${size.width}x${size.height}x24`
    const screen = spawn('Xvfb', ['-displayfd', '1', '-screen', '0', depth], {
      stdio: ['ignore', 'pipe', 'ignore'],
    })
    this.processes.push(screen)
    const [display] = await once(screen.stdout, 'data')
    // This server is opened only to find a free port for the driver.
    const portFinder = createServer()
    const origin = await openServer(portFinder)
    await closeServer(portFinder)
    const env = { ...process.env, DISPLAY: `:${String(display).trim()}` }
    const port = `--port=${new URL(origin).port}`
    this.processes.push(spawn(driver, [port], { env, stdio: 'ignore' }))
    const options = { args: ['--automation', '--enable-itp'] }
    const capabilities = { alwaysMatch: { 'webkitgtk:browserOptions': options } }
    const { sessionId } = await retry(() =>
      send<{ sessionId: string }>('POST', `${origin}/session`, { capabilities }),
    )
    this.sessionUrl = `${origin}/session/${sessionId}`
    await this.post('window/rect', size)
  }

  async close() {
    if (this.sessionUrl) await send('DELETE', this.sessionUrl)
    for (const child of this.processes.reverse()) {
      child.kill()
      await once(child, 'exit')
    }
  }

  goto(url: string) {
    return this.post('url', { url })
  }

  go(direction: 'back' | 'forward') {
    return this.post(direction, {})
  }

  /** Taps the button or link whose text begins with the name, or whose label is the name. */
  tap(frame: string, name: string) {
    const isNamed = `starts-with(normalize-space(), "${name}") or @aria-label="${name}"`
    const path = `//*[self::button or self::a or @role="button"][${isNamed}]`
    return this.sendElementCommand(frame, path, 'click')
  }

  type(frame: string, placeholder: string, text: string) {
    return this.sendElementCommand(frame, `//input[@placeholder="${placeholder}"]`, 'value', {
      text,
    })
  }

  /** Waits until the text is on the page, or with `isThere` false until it is gone. */
  async waitForText(frame: string, text: string, isThere = true) {
    await retry(async () => {
      await this.switchToFrame(frame)
      const script = 'return document.body.innerText.includes(arguments[0])'
      const isShown = await this.post('execute/sync', { script, args: [text] })
      if (isShown !== isThere) throw new Error(`“${text}” ${isThere ? 'is not there' : 'stays'}`)
    })
  }

  /** Runs the body of a function in the browser, and returns its result. */
  async run<Answer>(frame: string, script: string, ...args: unknown[]): Promise<Answer> {
    await this.switchToFrame(frame)
    return this.post('execute/sync', { script, args })
  }

  /** Waits until a window has opened, and runs the work in it. The work has to close this window itself. */
  async runWhenWindowOpens(work: () => Promise<void>) {
    const firstWindow = await send('GET', `${this.sessionUrl}/window`)
    const handle = await retry(async () => {
      const handles = await send<string[]>('GET', `${this.sessionUrl}/window/handles`)
      return (
        handles.find(other => other !== firstWindow) ?? Promise.reject(new Error('No window opens'))
      )
    })
    await this.post('window', { handle })
    await work()
    await this.post('window', { handle: firstWindow })
  }

  private async sendElementCommand(frame: string, path: string, command: string, body = {}) {
    await retry(async () => {
      await this.switchToFrame(frame)
      if (this.size !== WINDOW_SIZE) await this.scrollTo(frame, path)
      const id = await this.findMotionlessElementId('xpath', path)
      const isUncovered = await this.post('execute/sync', {
        script: IS_UNCOVERED_SCRIPT,
        args: [{ [ELEMENT_ID_KEY]: id }],
      })
      if (!isUncovered) throw new Error(`Something lies over ${path}`)
      await this.post(`element/${id}/${command}`, body)
    })
  }

  private async scrollTo(frame: string, path: string) {
    const element = await this.post('element', { using: 'xpath', value: path })
    const findTop = 'return arguments[0].getBoundingClientRect().top'
    const top = await this.post('execute/sync', { script: findTop, args: [element] })
    await this.post('frame', { id: null })
    const outer =
      frame && (await this.post('element', { using: 'css selector', value: `#${frame}` }))
    await this.post('execute/sync', { script: SCROLL_SCRIPT, args: [outer || null, top] })
    await this.switchToFrame(frame)
  }

  private async switchToFrame(frame: string) {
    await this.post('frame', { id: null })
    if (!frame) return
    const id = await this.findMotionlessElementId('css selector', `#${frame}`)
    await this.post('frame', { id: { [ELEMENT_ID_KEY]: id } })
  }

  /**
   * Returns an element's id. Throws an error while the element moves or lies outside the window, because a tap
   * would miss the element.
   */
  private async findMotionlessElementId(using: string, value: string) {
    const { [ELEMENT_ID_KEY]: id } = await this.post<ElementReference>('element', { using, value })
    const getPosition = () => send<DOMRect>('GET', `${this.sessionUrl}/element/${id}/rect`)
    const before = await getPosition()
    await sleep(50)
    const { x, y, width } = await getPosition()
    const moves = await this.post('execute/sync', {
      script: IS_MOVING_SCRIPT,
      args: [{ [ELEMENT_ID_KEY]: id }],
    })
    const isStill = !moves && x === before.x && y === before.y && x + width <= this.size.width
    if (!isStill) throw new Error(`${value} is not in its place`)
    return id
  }

  private post<Answer>(command: string, body: object) {
    return send<Answer>('POST', `${this.sessionUrl}/${command}`, body)
  }
}

async function send<Answer>(method: string, url: string, body?: object): Promise<Answer> {
  const response = await fetch(url, { method, body: body && JSON.stringify(body) })
  const { value } = (await response.json()) as { value: Answer & { error?: string } }
  if (!response.ok) throw new Error(`${value?.error}: ${JSON.stringify(body)}`)
  return value
}

async function retry<Answer>(work: () => Promise<Answer>): Promise<Answer> {
  const end = Date.now() + RETRY_TIMEOUT_MS
  for (;;)
    try {
      return await work()
    } catch (failure) {
      if (Date.now() > end) throw failure
      await sleep(100)
    }
}
