import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { createServer } from 'node:http'
import { setTimeout as sleep } from 'node:timers/promises'
import { closeServer, openServer } from '../stand-ins/local-server'

/** So long something may take to come, in ms: a busy machine takes its time. */
const PATIENCE = 30_000
/** Whether something that the element stands in is still on its way to its place. */
const MOVES = `return document.getAnimations().some(({ playState, effect }) =>
  playState === 'running' && effect.target.contains(arguments[0]))`
/** Whether a tap reaches the element, and not a message that has just come over it. */
const FREE = `const { x, y, width, height } = arguments[0].getBoundingClientRect()
  return arguments[0].contains(document.elementFromPoint(x + width / 2, y + height / 2))`
/** So high that nothing has to be scrolled to: no driver can do that around a frame of another site. */
const SIZE = { width: 1200, height: 3000 }
/** WebDriver's name for the field in which an element's id is. */
const ELEMENT = 'element-6066-11e4-a52e-4f735466cecf'

type Element = Record<typeof ELEMENT, string>

/**
 * WebKit as it comes to shoppers: frames keep no cookies of other sites. It is spoken to over plain
 * WebDriver, in as many words as their ways here need. Each names a frame by its id, or none.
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
    const { sessionId } = await patiently(() =>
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

  /** Taps a button or link that begins with this text, or is called like it. */
  tap(frame: string, name: string) {
    const isNamed = `starts-with(normalize-space(), "${name}") or @aria-label="${name}"`
    const path = `//*[self::button or self::a or @role="button"][${isNamed}]`
    return this.act(frame, path, 'click')
  }

  type(frame: string, placeholder: string, text: string) {
    return this.act(frame, `//input[@placeholder="${placeholder}"]`, 'value', { text })
  }

  /** Waits until the text can be read, or no longer can. */
  async sees(frame: string, text: string, isThere = true) {
    await patiently(async () => {
      await this.enter(frame)
      const script = 'return document.body.innerText.includes(arguments[0])'
      const isRead = await this.tell('execute/sync', { script, args: [text] })
      if (isRead !== isThere) throw new Error(`“${text}” ${isThere ? 'is not there' : 'stays'}`)
    })
  }

  /** Does something in the window that has just opened, which closes then. */
  async inNewWindow(work: () => Promise<void>) {
    const here = await send('GET', `${this.session}/window`)
    const handle = await patiently(async () => {
      const handles = await send<string[]>('GET', `${this.session}/window/handles`)
      return handles.find(other => other !== here) ?? Promise.reject(new Error('No window opens'))
    })
    await this.tell('window', { handle })
    await work()
    await this.tell('window', { handle: here })
  }

  private async act(frame: string, path: string, deed: string, given = {}) {
    await patiently(async () => {
      await this.enter(frame)
      const id = await this.find('xpath', path)
      const isFree = await this.tell('execute/sync', { script: FREE, args: [{ [ELEMENT]: id }] })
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

  /** Gives the id of an element that stands still in the window: the driver taps anywhere else, too. */
  private async find(using: string, value: string) {
    const { [ELEMENT]: id } = await this.tell<Element>('element', { using, value })
    const place = () => send<DOMRect>('GET', `${this.session}/element/${id}/rect`)
    const before = await place()
    await sleep(50)
    const { x, y, width } = await place()
    const moves = await this.tell('execute/sync', { script: MOVES, args: [{ [ELEMENT]: id }] })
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

/** Tries again until it works. */
async function patiently<Answer>(work: () => Promise<Answer>): Promise<Answer> {
  const end = Date.now() + PATIENCE
  for (;;)
    try {
      return await work()
    } catch (failure) {
      if (Date.now() > end) throw failure
      await sleep(100)
    }
}
