import type { WidgetName } from '../bridge/widget-calls'
import { type Argument, type Operation, WidgetEndpoint } from '../bridge/widget-endpoint'

type ActionCallback = (action: string, params?: unknown) => void
/**
 * A merchant's callback for a message of the widget's page. That page gets what the callback returns.
 *
 * The callback's argument may have a narrower type than the message's. TypeScript allows this for the type
 * of a method, but not for that of a function.
 */
type Callback<Name extends WidgetName, Message extends Operation<Name>> = {
  answer(argument: Argument<Name, Message>): unknown
}['answer']

/** A widget that passes messages from the page in its frame on to callbacks of the merchant's page. */
export class WidgetWithCallbacks<Name extends WidgetName> extends WidgetEndpoint<Name> {
  protected performActionCallback?: ActionCallback

  /** Sets the callback that answers a message of the widget's page. It replaces an earlier one. */
  on<Message extends Operation<Name>>(message: Message, callback: Callback<Name, Message>) {
    this.registerWithCallback(message)
    this.callbacks[`${message}Callback`] = callback
  }

  /**
   * Declares which messages the merchant's page can answer. For the message `closeUs`, merchants' code can
   * call `widget.onCloseUs(callback)` or write `widget.onCloseUs = callback`.
   */
  registerMessages(messages: readonly Operation<Name>[]) {
    for (const message of messages) {
      this.registerWithCallback(message)
      const setter = `on${message.charAt(0).toUpperCase()}${message.slice(1)}`
      // A method of the widget's class with this name stays, because it does more than set the callback.
      if (setter in this) continue
      const set = (callback: Callback<Name, typeof message>) => this.on(message, callback)
      Object.defineProperty(this, setter, { get: () => set, set })
    }
  }

  onPerformAction(callback: ActionCallback) {
    this.performActionCallback = callback
  }

  /** Called when the widget's page asks the merchant's page to perform an action, like opening a product. */
  protected _performAction(action: string, params?: unknown) {
    if (this.performActionCallback) this.performActionCallback(action, params)
    else console.debug('Received action', action)
  }

  /**
   * Lets the merchant's callback answer this message. Without a callback the answer is empty, so that the
   * widget's page doesn't wait for ever.
   */
  protected registerWithCallback(message: Operation<Name>) {
    const field = `${message}Callback` as const
    if (field in this) return
    this.callbacks[field] = undefined
    const answer = (argument: unknown) => this.runCallback(message, argument)
    this.registerCall(message, answer as never)
  }

  protected runCallback(message: Operation<Name>, argument?: unknown) {
    return this.callbacks[`${message}Callback`]?.(argument as never)
  }

  /** Callbacks are in fields like `closeUsCallback`, because older merchants' pages use these fields. */
  private get callbacks() {
    return this as unknown as Record<
      `${string}Callback`,
      ((argument: never) => unknown) | undefined
    >
  }
}
