import { AsyncLocalStorage } from 'node:async_hooks'
import { vi } from 'vitest'

const running = new AsyncLocalStorage<Tab>()
const channels = new Set<Channel>()
/** A lock that a tab holds or waits for. Several tabs can hold a shared lock at the same time. */
interface Lock {
  name: string
  tab: Tab
  isShared: boolean
  begin: () => void
}
let held: Lock[] = []
let waiting: Lock[] = []

/** A simulated browser tab. Closing it stops its timers and messages, and releases its locks. */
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
    held = held.filter(({ tab }) => tab !== this)
    waiting = waiting.filter(({ tab }) => tab !== this)
    grantLocks()
  }
}

/** Replaces timers, `BroadcastChannel` and `navigator.locks` by versions that know their tab. */
export function simulateTabs() {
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

async function request(name: string, ...[options, given]: [LockOptions, Work] | [Work]) {
  const { ifAvailable = false, mode = 'exclusive' } = given ? (options as LockOptions) : {}
  const tab = Tab.current!
  let begin = () => {}
  const begun = new Promise<void>(resolve => {
    begin = resolve
  })
  const lock: Lock = { name, tab, isShared: mode === 'shared', begin }
  if (ifAvailable && !isFree(lock)) return given!(null)
  waiting.push(lock)
  grantLocks()
  await begun
  try {
    return await (given ?? (options as Work))({ name })
  } finally {
    held = held.filter(other => other !== lock)
    grantLocks()
  }
}

const isFree = ({ name, isShared }: Lock) =>
  held.every(other => other.name !== name || (isShared && other.isShared))

function grantLocks() {
  for (const lock of [...waiting]) {
    // Requests for the same lock are granted in their order.
    const isNext = waiting.find(({ name }) => name === lock.name) === lock
    if (!isNext || !isFree(lock)) continue
    waiting.splice(waiting.indexOf(lock), 1)
    held.push(lock)
    lock.begin()
  }
}
