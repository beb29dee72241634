import { AsyncLocalStorage } from 'node:async_hooks'
import { vi } from 'vitest'

/** The simulated browser tab whose code is running. */
const runningTab = new AsyncLocalStorage<Tab>()
const channels = new Set<Channel>()

/** A lock that a tab holds or waits for. Several tabs can hold a shared lock at the same time. */
interface Lock {
  name: string
  tab: Tab
  isShared: boolean
  onGranted: () => void
}

let heldLocks: Lock[] = []
let waitingLocks: Lock[] = []

/** A simulated browser tab. Closing it stops its timers and messages, and releases its locks. */
export class Tab {
  isClosed = false
  /** Timers that wait until the shopper comes back to this tab's page. Undefined while the page is shown. */
  private delayedTimers?: (() => void)[]

  static get current(): Tab | undefined {
    return runningTab.getStore()
  }

  /** Runs code as a part of this tab, with all timers and promises that the code starts. */
  run<Outcome>(work: () => Outcome): Outcome {
    return runningTab.run(this, work)
  }

  /** Runs a timer's work: at once or, if the shopper has left this page, when they come back to it. */
  runTimer(work: () => void) {
    if (this.delayedTimers) this.delayedTimers.push(work)
    else if (!this.isClosed) this.run(work)
  }

  get isLeft() {
    return this.delayedTimers !== undefined
  }

  /** The shopper follows a link. As browsers do, this keeps the page as it is, for the way back. */
  leave() {
    this.delayedTimers = []
    this.releaseLocks()
  }

  comeBack() {
    const timers = this.delayedTimers ?? []
    this.delayedTimers = undefined
    for (const work of timers) this.runTimer(work)
  }

  close() {
    this.isClosed = true
    for (const channel of channels) if (channel.tab === this) channels.delete(channel)
    this.releaseLocks()
  }

  private releaseLocks() {
    heldLocks = heldLocks.filter(({ tab }) => tab !== this)
    waitingLocks = waitingLocks.filter(({ tab }) => tab !== this)
    grantLocks()
  }
}

/** Replaces timers, `BroadcastChannel` and `navigator.locks` by versions that belong to a tab. */
export function simulateTabs() {
  const { setTimeout } = globalThis
  vi.stubGlobal('setTimeout', (work: () => void, milliseconds?: number) => {
    const { current: tab } = Tab
    return setTimeout(() => (tab ? tab.runTimer(work) : work()), milliseconds)
  })
  vi.stubGlobal('BroadcastChannel', Channel)
  vi.stubGlobal('navigator', { locks: { request: requestLock } })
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
      if (other !== this && other.name === this.name && !other.tab.isLeft)
        other.tab.run(() => setTimeout(() => other.onmessage?.({ data }), 5))
  }
}

type LockCallback = (lock: object | null) => unknown

/** Replaces `navigator.locks.request`. As in a browser, options can precede the callback. */
async function requestLock(
  name: string,
  ...[options, callbackAfterOptions]: [LockOptions, LockCallback] | [LockCallback]
) {
  const { ifAvailable = false, mode = 'exclusive' } = callbackAfterOptions
    ? (options as LockOptions)
    : {}
  const tab = Tab.current!
  if (tab.isClosed) return new Promise(() => {})
  let onGranted = () => {}
  const granted = new Promise<void>(resolve => {
    onGranted = resolve
  })
  const lock: Lock = { name, tab, isShared: mode === 'shared', onGranted }
  if (ifAvailable && !isFree(lock)) return callbackAfterOptions!(null)
  waitingLocks.push(lock)
  grantLocks()
  await granted
  try {
    return await (callbackAfterOptions ?? (options as LockCallback))({ name })
  } finally {
    heldLocks = heldLocks.filter(other => other !== lock)
    grantLocks()
  }
}

const isFree = ({ name, isShared }: Lock) =>
  heldLocks.every(other => other.name !== name || (isShared && other.isShared))

function grantLocks() {
  for (const lock of [...waitingLocks]) {
    // Requests for the same lock are granted in their order.
    const isNext = waitingLocks.find(({ name }) => name === lock.name) === lock
    if (!isNext || !isFree(lock)) continue
    waitingLocks.splice(waitingLocks.indexOf(lock), 1)
    heldLocks.push(lock)
    lock.onGranted()
  }
}
