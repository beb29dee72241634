/** The type of an object that was copied to another window: its fields, without its methods. */
export type FieldsOf<Thing> = {
  [Field in keyof Thing as Thing[Field] extends (...args: never[]) => unknown
    ? never
    : Field]: Thing[Field]
}
