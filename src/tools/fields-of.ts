/** What is left of an object on its way to another window: its fields, without its operations. */
export type FieldsOf<Thing> = {
  [Field in keyof Thing as Thing[Field] extends (...args: never[]) => unknown
    ? never
    : Field]: Thing[Field]
}
