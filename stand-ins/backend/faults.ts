import type { ApiResult } from '../../src/client/api-result'
import type { OperationName } from './router'

/** An answer that the client can't read. Only with "dropped" does the backend still do what was asked. */
export type BrokenAnswer =
  /** An HTTP error status. */
  | number
  /** An HTML page in place of JSON. */
  | 'no JSON'
  /** An answer without a body. */
  | 'empty'
  /**
   * The connection closes before the answer. Browsers may then repeat the request by themselves, so that
   * the operation is performed twice.
   */
  | 'dropped'

/** A refusal, as the backend sends it. */
interface RefusalAnswer {
  /** An error code of the backend. */
  result: number
  description?: string
  errors?: string | string[]
}

interface Fault {
  delayMs?: number
  fixedAnswer?: ApiResult
  broken?: BrokenAnswer
  held?: HeldAnswers
}

/** Makes single operations fail or wait, until a test calls `heal`. */
export class Faults {
  private readonly faults = new Map<OperationName, Fault>()

  faultOf(operation: OperationName): Fault {
    return this.faults.get(operation) ?? {}
  }

  /** Performs the operation later, so that later requests can overtake it. */
  delay(operation: OperationName, milliseconds: number): void {
    this.add(operation, { delayMs: milliseconds })
  }

  refuse(operation: OperationName, refusal: RefusalAnswer): void {
    this.answerWith(operation, refusal)
  }

  /** Answers without performing the operation, for example with data that the client does not expect. */
  answerWith(operation: OperationName, fixedAnswer: ApiResult): void {
    this.add(operation, { fixedAnswer })
  }

  break(operation: OperationName, broken: BrokenAnswer): void {
    this.add(operation, { broken })
  }

  /** Performs the operation at once, but lets the test send the answers later, in any order. */
  holdAnswers(operation: OperationName): HeldAnswers {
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

/** The delayed answers of one operation, which wait until a test sends them. */
class HeldAnswers {
  /** Each function sends one answer. They are in the order of the requests. */
  private readonly releaseFunctions: (() => void)[] = []
  private readonly requestListeners = new Set<() => void>()
  private isReleased = false

  /** Resolves when this number of requests has come, even if some are answered. */
  async waitForRequests(count = 1): Promise<void> {
    while (this.releaseFunctions.length < count) {
      await new Promise<void>(resolve => this.requestListeners.add(resolve))
    }
  }

  /** Sends the answer to one request. The first request that came has the number 1. */
  answerRequest(number: number): void {
    const answer = this.releaseFunctions[number - 1]
    if (!answer) throw new Error(`Only ${this.releaseFunctions.length} requests have come so far.`)
    answer()
  }

  releaseAll(): void {
    this.isReleased = true
    for (const answer of this.releaseFunctions) answer()
  }

  /** Resolves when the backend may send the answer. */
  waitForRelease(): Promise<void> {
    if (this.isReleased) return Promise.resolve()
    return new Promise(resolve => {
      this.releaseFunctions.push(resolve)
      for (const listener of this.requestListeners) listener()
      this.requestListeners.clear()
    })
  }
}
