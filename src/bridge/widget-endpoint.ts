import { type CallTarget, call, type Handler, type RemoteName, register } from './remote-function'
import type { RemoteFunctions } from './remote-functions'
import type { WidgetCalls, WidgetName } from './widget-calls'

export type Operation<Name extends WidgetName> = keyof WidgetCalls[Name] & string
/** The name of a call between windows: the widget's name and the operation, like `Cart_goToCheckout`. */
type FullCallName<Name extends WidgetName, Of extends Operation<Name>> = `${Name}_${Of}` &
  RemoteName
export type Argument<Name extends WidgetName, Of extends Operation<Name>> = Parameters<
  RemoteFunctions[FullCallName<Name, Of>]
>[0]

/**
 * Lets a widget's page and the merchant's page around it call each other's functions. After
 * `registerCall('goToCheckout', …)` in the widget's page, the merchant's page can use
 * `makeCall('goToCheckout')`. The same works in the other direction.
 */
export class WidgetEndpoint<Name extends WidgetName = WidgetName> {
  constructor(
    readonly widgetName: Name,
    /**
     * Whether the widget is a part of the merchant's page, without a frame. Calls then stay in this window.
     */
    private readonly staysInWindow = false,
  ) {}

  /**
   * Registers the function that answers an operation. On the merchant's page it answers calls of the widget's
   * page, and in the widget's page it answers calls of the merchant's page.
   */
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

  /** Calls an operation in the window that has registered it. If no window has, the promise never settles. */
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
   * The window to which this widget's calls go: `true` is this window. `false` is the page around this frame
   * or, on the merchant's page, all our frames.
   */
  protected get callTarget(): CallTarget {
    return this.staysInWindow
  }

  /**
   * This same object, with a type that has only the calls that every widget has. Code that doesn't know
   * the widget's name needs this type.
   */
  protected get asAnyWidget() {
    return this as unknown as WidgetEndpoint
  }

  private callName<Of extends Operation<Name>>(operation: Of) {
    return `${this.widgetName}_${operation}` as FullCallName<Name, Of>
  }
}
