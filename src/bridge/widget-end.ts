import { type CallTarget, call, type Handler, type RemoteName, register } from './remote-function'
import type { RemoteFunctions } from './remote-functions'
import type { WidgetCalls, WidgetName } from './widget-calls'

export type Operation<Name extends WidgetName> = keyof WidgetCalls[Name] & string
/** The name under which an operation crosses windows: `Cart_goToCheckout`. */
type Call<Name extends WidgetName, Of extends Operation<Name>> = `${Name}_${Of}` & RemoteName
export type Argument<Name extends WidgetName, Of extends Operation<Name>> = Parameters<
  RemoteFunctions[Call<Name, Of>]
>[0]

/**
 * One end of a widget's wire. At the other stands what the merchant's page or the widget's own page
 * has for it: what one end registers, the other calls, both by the operation's short name.
 */
export class WidgetEnd<Name extends WidgetName = WidgetName> {
  constructor(
    readonly widgetName: Name,
    /** When both ends stand in one window, calls stay in it. */
    private readonly isInOneWindow = false,
  ) {}

  registerCall<Of extends Operation<Name>>(operation: Of, handler: Handler<Call<Name, Of>>) {
    this._registerCall(this.callName(operation), handler)
  }

  /** The same for a call by its whole name. */
  _registerCall<Called extends RemoteName>(name: Called, handler: Handler<Called>) {
    register(name, handler, this.otherEnd)
  }

  /** Waits for ever where the other end does not know the operation. */
  makeCall<Of extends Operation<Name>>(
    operation: Of,
    ...[argument]: Parameters<RemoteFunctions[Call<Name, Of>]>
  ): Promise<ReturnType<RemoteFunctions[Call<Name, Of>]>> {
    const given = [argument, this.otherEnd] as unknown as []
    return call(this.callName(operation), ...given)
  }

  /** A method that does nothing but make a call. */
  protected asking<Of extends Operation<Name>>(operation: Of) {
    return (...given: Parameters<RemoteFunctions[Call<Name, Of>]>) =>
      this.makeCall(operation, ...given)
  }

  protected get otherEnd(): CallTarget {
    return this.isInOneWindow
  }

  /** For the calls that all widgets have, whichever this is. */
  protected get anyWidget() {
    return this as unknown as WidgetEnd
  }

  private callName<Of extends Operation<Name>>(operation: Of) {
    return `${this.widgetName}_${operation}` as Call<Name, Of>
  }
}
