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
/** What an iPhone's browser shows of a page. */
export const PHONE_SIZE = { width: 393, height: 660 }
/**
 * Returns in the browser the middle of an element. If it is out of view, scrolls it into view first, but only within
 * its own frame: the driver can't scroll the page around that.
 */
const FIND_MIDDLE_SCRIPT = `const find = () => {
    const { x, y, width, height } = arguments[0].getBoundingClientRect()
    return [x + width / 2, y + height / 2]
  }
  if (!document.elementFromPoint(...find()))
    arguments[0].scrollIntoView({ block: 'center', behavior: 'instant' })
  return find()`
/**
 * Returns in the browser whether a tap at this place of a frame, or of the page, would reach it. If not, scrolls the
 * page until the place is in the middle of the window.
 */
const SHOW_PLACE_SCRIPT = `const [id, x, y] = arguments
  const frame = document.getElementById(id)
  const { left, top } = frame?.getBoundingClientRect() ?? { left: 0, top: 0 }
  const hit = document.elementFromPoint(left + x, top + y)
  if (frame ? hit === frame : hit) return true
  scrollBy({ top: top + y - innerHeight / 2, behavior: 'instant' })
  return false`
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
    // Without this, the window has a bar that is wider than a phone. And as it fills the virtual screen, it contains
    // the mouse pointer, and so has the focus.
    const options = { args: ['--automation', '--enable-itp', '--full-screen'] }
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

  /** Taps the button or link with this name. */
  tap(frame: string, name: string) {
    return this.sendElementCommand(frame, buttonPath(name), 'click')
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
      const id = await this.findMotionlessElementId('xpath', path)
      const element = { [ELEMENT_ID_KEY]: id }
      const middle = await this.run<number[]>(frame, FIND_MIDDLE_SCRIPT, element)
      const isInSight = await this.run('', SHOW_PLACE_SCRIPT, frame, ...middle)
      const isUncovered = isInSight && (await this.run(frame, IS_UNCOVERED_SCRIPT, element))
      if (!isUncovered) throw new Error(`Something lies over ${path}`)
      await this.post(`element/${id}/${command}`, body)
    })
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

/** Finds the button or link whose text begins with the name, or whose label is the name. */
export function buttonPath(name: string) {
  const isNamed = `starts-with(normalize-space(), "${name}") or @aria-label="${name}"`
  return `//*[self::button or self::a or @role="button"][${isNamed}]`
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
