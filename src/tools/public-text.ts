/*
 * Analytics and usage statistics learn what was done. They never learn what a shopper has typed, where a shopper
 * is, or what the backend has answered: its messages can name the shopper.
 *
 * So the compiler lets events have only texts that are written out in our code, numbers, and texts that were
 * marked as `PublicText`.
 */

declare const isPublic: unique symbol

/**
 * A text that says nothing about the shopper: an id, or a name that every visitor of the shop can read. Mark such
 * a text by `product.name as PublicText`.
 */
export type PublicText = string & { readonly [isPublic]: true }

/** A value that can be reported, after the compiler has checked it with `Reportable`. */
export type ReportedValue = PublicText | number | boolean | undefined

/**
 * `Value` if it can be reported, and otherwise `PublicText`, so that the compiler's message names this type.
 * TypeScript knows the content of a text that is written out, like 'Init token', but of other texts only that they
 * are a `string` or match a pattern like `Error: ${string}`.
 */
export type Reportable<Value> = Value extends ReportedValue | `${number} Ms`
  ? Value
  : Value extends string
    ? Record<never, never> extends Record<Value, unknown>
      ? PublicText
      : Value
    : PublicText
