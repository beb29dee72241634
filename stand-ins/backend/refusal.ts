/** What the backend answers instead of data when it will not do what was asked. */
export class Refusal extends Error {
  constructor(
    readonly result: number,
    readonly description: string,
    readonly errors?: string | string[],
  ) {
    super(description)
  }
}
