import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { createServer } from 'node:http'
import { setTimeout as sleep } from 'node:timers/promises'
import { closeServer, openServer } from '../stand-ins/local-server'

/** How long to retry a command before it fails, in ms. */
const RETRY_TIME = 30_000
/** Script: whether the element, or one around it, is being animated. */
const IS_MOVING = `return document.getAnimations().some(({ playState, effect }) =>
  playState === 'running' && effect.target.contains(arguments[0]))`
/** Script: whether a tap would reach the element, and no message covers it. */
const IS_UNCOVERED = `const { x, y, width, height } = arguments[0].getBoundingClientRect()
  return arguments[0].contains(document.elementFromPoint(x + width / 2, y + height / 2))`
/**
 * The window is so high that nothing needs scrolling: no driver can scroll to a frame of another
 * site.
 */
const SIZE = { width: 1200, height: 3000 }
/** The field in which WebDriver returns an element's id. */
const ELEMENT = 'element-6066-11e4-a52e-4f735466cecf'

type Element = Record<typeof ELEMENT, string>

/**
 * Drives WebKit with its default privacy settings: frames keep no cookies of other sites. It speaks
 * plain WebDriver, and only the commands that the journeys need. `frame` is a frame's id, or empty
 * for the page.
 */
export class WebKit {
  private readonly processes: ChildProcess[] = []
  private session = ''

  async open(driver: string) {
    const depth = `${SIZE.width}x${SIZE.height}x24`
    const screen = spawn('Xvfb', ['-displayfd', '1', '-screen', '0', depth], {
      stdio: ['ignore', 'pipe', 'ignore'],
    })
    this.processes.push(screen)
    const [display] = await once(screen.stdout, 'data')
    const free = createServer()
    const origin = await openServer(free)
    await closeServer(free)
    const env = { ...process.env, DISPLAY: `:${String(display).trim()}` }
    const port = `--port=${new URL(origin).port}`
    this.processes.push(spawn(driver, [port], { env, stdio: 'ignore' }))
    const options = { args: ['--automation', '--enable-itp'] }
    const capabilities = { alwaysMatch: { 'webkitgtk:browserOptions': options } }
    const { sessionId } = await retry(() =>
      send<{ sessionId: string }>('POST', `${origin}/session`, { capabilities }),
    )
    this.session = `${origin}/session/${sessionId}`
    await this.tell('window/rect', SIZE)
  }

  async close() {
    if (this.session) await send('DELETE', this.session)
    for (const one of this.processes.reverse()) {
      one.kill()
      await once(one, 'exit')
    }
  }

  goto(url: string) {
    return this.tell('url', { url })
  }

  go(way: 'back' | 'forward') {
    return this.tell(way, {})
  }

  /** Taps the button or link whose text begins with the name, or whose label is the name. */
  tap(frame: string, name: string) {
    const isNamed = `starts-with(normalize-space(), "${name}") or @aria-label="${name}"`
    const path = `//*[self::button or self::a or @role="button"][${isNamed}]`
    return this.act(frame, path, 'click')
  }

  type(frame: string, placeholder: string, text: string) {
    return this.act(frame, `//input[@placeholder="${placeholder}"]`, 'value', { text })
  }

  /** Waits until the text is on the page, or with `isThere` false until it is gone. */
  async sees(frame: string, text: string, isThere = true) {
    await retry(async () => {
      await this.enter(frame)
      const script = 'return document.body.innerText.includes(arguments[0])'
      const isRead = await this.tell('execute/sync', { script, args: [text] })
      if (isRead !== isThere) throw new Error(`“${text}” ${isThere ? 'is not there' : 'stays'}`)
    })
  }

  /** Runs the work in a window that has just opened. The work closes it. */
  async inNewWindow(work: () => Promise<void>) {
    const here = await send('GET', `${this.session}/window`)
    const handle = await retry(async () => {
      const handles = await send<string[]>('GET', `${this.session}/window/handles`)
      return handles.find(other => other !== here) ?? Promise.reject(new Error('No window opens'))
    })
    await this.tell('window', { handle })
    await work()
    await this.tell('window', { handle: here })
  }

  private async act(frame: string, path: string, deed: string, given = {}) {
    await retry(async () => {
      await this.enter(frame)
      const id = await this.find('xpath', path)
      const isFree = await this.tell('execute/sync', {
        script: IS_UNCOVERED,
        args: [{ [ELEMENT]: id }],
      })
      if (!isFree) throw new Error(`Something lies over ${path}`)
      await this.tell(`element/${id}/${deed}`, given)
    })
  }

  private async enter(frame: string) {
    await this.tell('frame', { id: null })
    if (!frame) return
    const id = await this.find('css selector', `#${frame}`)
    await this.tell('frame', { id: { [ELEMENT]: id } })
  }

  /**
   * Returns the id of an element once it rests within the window: the driver would also tap on a
   * moving one, and miss it.
   */
  private async find(using: string, value: string) {
    const { [ELEMENT]: id } = await this.tell<Element>('element', { using, value })
    const place = () => send<DOMRect>('GET', `${this.session}/element/${id}/rect`)
    const before = await place()
    await sleep(50)
    const { x, y, width } = await place()
    const moves = await this.tell('execute/sync', { script: IS_MOVING, args: [{ [ELEMENT]: id }] })
    const isStill = !moves && x === before.x && y === before.y && x + width <= SIZE.width
    if (!isStill) throw new Error(`${value} is not in its place`)
    return id
  }

  private tell<Answer>(command: string, given: object) {
    return send<Answer>('POST', `${this.session}/${command}`, given)
  }
}

async function send<Answer>(method: string, url: string, given?: object): Promise<Answer> {
  const response = await fetch(url, { method, body: given && JSON.stringify(given) })
  const { value } = (await response.json()) as { value: Answer & { error?: string } }
  if (!response.ok) throw new Error(`${value?.error}: ${JSON.stringify(given)}`)
  return value
}

/** Repeats the work until it succeeds or 30 seconds have passed. */
async function retry<Answer>(work: () => Promise<Answer>): Promise<Answer> {
  const end = Date.now() + RETRY_TIME
  for (;;)
    try {
      return await work()
    } catch (failure) {
      if (Date.now() > end) throw failure
      await sleep(100)
    }
}
