import type { OperationName } from './router'

/** How a request can go wrong before the backend has done anything. */
export type Breakage =
  /** An HTTP error status. */
  | number
  /** A page in place of data. */
  | 'no JSON'
  /** An answer without a body. */
  | 'empty'
  /**
   * The work is done, but the connection is lost before the answer is out. Browsers then send the
   * request again by themselves, once for each connection that they still have open.
   */
  | 'dropped'

interface Refused {
  result: number
  description?: string
  errors?: string | string[]
}

interface Fault {
  /** Until the request arrives. */
  late?: number
  refused?: Refused
  broken?: Breakage
  held?: HeldAnswers
}

/** Bad days for single operations, until they are healed. */
export class Faults {
  private readonly faults = new Map<OperationName, Fault>()

  faultOf(operation: OperationName): Fault {
    return this.faults.get(operation) ?? {}
  }

  /** The request itself takes that long: what is asked after it may be done before it. */
  delay(operation: OperationName, milliseconds: number): void {
    this.add(operation, { late: milliseconds })
  }

  refuse(operation: OperationName, refused: Refused): void {
    this.add(operation, { refused })
  }

  break(operation: OperationName, broken: Breakage): void {
    this.add(operation, { broken })
  }

  /** Keeps the operation's answers back until the test lets each of them go, in any order. */
  hold(operation: OperationName): HeldAnswers {
    const held = new HeldAnswers()
    this.add(operation, { held })
    return held
  }

  heal(operation?: OperationName): void {
    for (const [name, { held }] of this.faults) {
      if (operation && name !== operation) continue
      this.faults.delete(name)
      held?.releaseAll()
    }
  }

  private add(operation: OperationName, fault: Fault): void {
    this.faults.get(operation)?.held?.releaseAll()
    this.faults.set(operation, { ...this.faultOf(operation), held: undefined, ...fault })
  }
}

/** Answers that are ready and wait, in the order in which their requests came. */
class HeldAnswers {
  private readonly answers: (() => void)[] = []
  private readonly watchers = new Set<() => void>()
  private open = false

  /** Settles when that many requests have come. */
  async waitForRequests(count = 1): Promise<void> {
    while (this.answers.length < count) {
      await new Promise<void>(resolve => this.watchers.add(resolve))
    }
  }

  /** Lets one answer go; 0 is the first request's. */
  release(place: number): void {
    const answer = this.answers[place]
    if (!answer) throw new Error(`Only ${this.answers.length} requests have come so far.`)
    answer()
  }

  releaseAll(): void {
    this.open = true
    for (const answer of this.answers) answer()
  }

  /** For the backend: settles when the answer may go. */
  waitForRelease(): Promise<void> {
    if (this.open) return Promise.resolve()
    return new Promise(resolve => {
      this.answers.push(resolve)
      for (const watcher of this.watchers) watcher()
      this.watchers.clear()
    })
  }
}
