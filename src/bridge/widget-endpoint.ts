import { type CallTarget, call, type Handler, type RemoteName, register } from './remote-function'
import type { RemoteFunctions } from './remote-functions'
import type { WidgetCalls, WidgetName } from './widget-calls'

export type Operation<Name extends WidgetName> = keyof WidgetCalls[Name] & string
/** The full name of a widget's operation, under which other windows call it: `Cart_goToCheckout`. */
type FullCallName<Name extends WidgetName, Of extends Operation<Name>> = `${Name}_${Of}` &
  RemoteName
export type Argument<Name extends WidgetName, Of extends Operation<Name>> = Parameters<
  RemoteFunctions[FullCallName<Name, Of>]
>[0]

/**
 * A widget has two ends: an object on the merchant's page, and the page in its frame. Each end can call the
 * functions that the other end has registered: after `registerCall('goToCheckout', …)` in the frame, the
 * merchant's page can use `makeCall('goToCheckout')`.
 */
export class WidgetEndpoint<Name extends WidgetName = WidgetName> {
  constructor(
    readonly widgetName: Name,
    /** Whether the widget has no frame: then both ends are in this window, and calls stay in it. */
    private readonly isInOneWindow = false,
  ) {}

  registerCall<Of extends Operation<Name>>(
    operation: Of,
    handler: Handler<FullCallName<Name, Of>>,
  ) {
    this._registerCall(this.callName(operation), handler)
  }

  /** Like `registerCall`, but with the call's full name: `Cart_goToCheckout`. */
  _registerCall<Called extends RemoteName>(name: Called, handler: Handler<Called>) {
    register(name, handler, this.callTarget)
  }

  /**
   * Calls an operation of the widget's other end. The promise never settles if the other end hasn't
   * registered this operation.
   */
  makeCall<Of extends Operation<Name>>(
    operation: Of,
    ...[argument]: Parameters<RemoteFunctions[FullCallName<Name, Of>]>
  ): Promise<ReturnType<RemoteFunctions[FullCallName<Name, Of>]>> {
    const parameters = [argument, this.callTarget] as unknown as []
    return call(this.callName(operation), ...parameters)
  }

  /** Creates a method that calls an operation: `readonly clearCart = this.methodFor('clearCart')`. */
  protected methodFor<Of extends Operation<Name>>(operation: Of) {
    return (...parameters: Parameters<RemoteFunctions[FullCallName<Name, Of>]>) =>
      this.makeCall(operation, ...parameters)
  }

  /**
   * Where `call` and `register` find the widget's other end. For a widget's page that is this window (`true`)
   * or the parent window (`false`). A widget's object on the merchant's page returns its frame instead.
   */
  protected get callTarget(): CallTarget {
    return this.isInOneWindow
  }

  /** Returns this same object, but with the type that has only the calls common to all widgets. */
  protected get commonCalls() {
    return this as unknown as WidgetEndpoint
  }

  private callName<Of extends Operation<Name>>(operation: Of) {
    return `${this.widgetName}_${operation}` as FullCallName<Name, Of>
  }
}
