import type { WidgetName } from '../bridge/widget-calls'
import { type Argument, type Operation, WidgetEnd } from '../bridge/widget-end'

type ActionCallback = (action: string, params?: unknown) => void
/**
 * What it answers goes to the widget's page, a promise's result once it is there. As a method it may
 * ask for a narrower argument, where the same call has another one on its way into that page.
 */
type Callback<Name extends WidgetName, Message extends Operation<Name>> = {
  answer(argument: Argument<Name, Message>): unknown
}['answer']

/** The end of a widget's wire at which the merchant's page answers, with callbacks that it sets. */
export class AnsweredWidget<Name extends WidgetName> extends WidgetEnd<Name> {
  protected performActionCallback?: ActionCallback

  /** Answers what the widget's page says. Of several callbacks the last one counts. */
  on<Message extends Operation<Name>>(message: Message, callback: Callback<Name, Message>) {
    this.registerWithCallback(message)
    this.callbacks[`${message}Callback`] = callback
  }

  /**
   * What the merchant's page may answer. Its own code does that with a setter for each message:
   * `closeUs` with `onCloseUs`, which may be called or written to.
   */
  registerMessages(messages: readonly Operation<Name>[]) {
    for (const message of messages) {
      this.registerWithCallback(message)
      const setter = `on${message.charAt(0).toUpperCase()}${message.slice(1)}`
      // A class may have a setter of its own that does more.
      if (setter in this) continue
      const set = (callback: Callback<Name, typeof message>) => this.on(message, callback)
      Object.defineProperty(this, setter, { get: () => set, set })
    }
  }

  onPerformAction(callback: ActionCallback) {
    this.performActionCallback = callback
  }

  /** An action that the widget's page leaves to the merchant's. */
  protected _performAction(action: string, params?: unknown) {
    if (this.performActionCallback) this.performActionCallback(action, params)
    else console.debug('Received action', action, params)
  }

  /** Without a callback it answers nothing, for the widget's page may wait for it. */
  protected registerWithCallback(message: Operation<Name>) {
    const field = `${message}Callback` as const
    if (field in this) return
    this.callbacks[field] = undefined
    const answer = (argument: unknown) => this.answer(message, argument)
    this.registerCall(message, answer as never)
  }

  /** What the merchant's page says to a message. */
  protected answer(message: Operation<Name>, argument?: unknown) {
    return this.callbacks[`${message}Callback`]?.(argument as never)
  }

  /** Pages that were made before also read and write them: `closeUsCallback`. */
  private get callbacks() {
    return this as unknown as Record<
      `${string}Callback`,
      ((argument: never) => unknown) | undefined
    >
  }
}
