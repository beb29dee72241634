import { AsyncLocalStorage } from 'node:async_hooks'
import { vi } from 'vitest'

const running = new AsyncLocalStorage<Tab>()
const channels = new Set<Channel>()
/** By name, the tab that holds the lock, and who waits for it. */
const holders = new Map<string, Tab>()
let waiting: { name: string; tab: Tab; begin: () => void }[] = []

/** One of several tabs of a browser, within a test. All that runs in it ends when it is closed. */
export class Tab {
  isClosed = false

  static get current(): Tab | undefined {
    return running.getStore()
  }

  run<Outcome>(work: () => Outcome): Outcome {
    return running.run(this, work)
  }

  close() {
    this.isClosed = true
    for (const channel of channels) if (channel.tab === this) channels.delete(channel)
    for (const [name, tab] of holders) if (tab === this) free(name)
  }
}

/** Tabs have timers of their own, and reach each other by channels and locks. */
export function openTabs() {
  const { setTimeout } = globalThis
  vi.stubGlobal('setTimeout', (work: () => void, milliseconds?: number) => {
    const { current: tab } = Tab
    return setTimeout(() => tab?.isClosed || (tab ? tab.run(work) : work()), milliseconds)
  })
  vi.stubGlobal('BroadcastChannel', Channel)
  vi.stubGlobal('navigator', { locks: { request } })
}

class Channel {
  onmessage?: (event: { data: unknown }) => void
  readonly tab = Tab.current!

  constructor(private readonly name: string) {
    channels.add(this)
  }

  postMessage(data: unknown) {
    if (this.tab.isClosed) return
    for (const other of channels)
      if (other !== this && other.name === this.name)
        other.tab.run(() => setTimeout(() => other.onmessage?.({ data }), 5))
  }
}

type Work = (lock: object | null) => unknown

async function request(name: string, ...[options, given]: [object, Work] | [Work]) {
  const tab = Tab.current!
  const work = given ?? (options as Work)
  if (holders.has(name)) {
    if (given) return work(null)
    await new Promise<void>(begin => waiting.push({ name, tab, begin }))
  }
  holders.set(name, tab)
  try {
    return await work({ name })
  } finally {
    if (!tab.isClosed) free(name)
  }
}

function free(name: string) {
  holders.delete(name)
  waiting = waiting.filter(({ tab }) => !tab.isClosed)
  const next = waiting.find(other => other.name === name)
  if (!next) return
  waiting.splice(waiting.indexOf(next), 1)
  holders.set(name, next.tab)
  next.begin()
}
