/** Thrown by a handler to refuse a request. The client receives `result`, `description` and `errors`. */
export class Refusal extends Error {
  constructor(
    /** One of the codes in `API_ERROR`. */
    readonly result: number,
    readonly description: string,
    readonly errors?: string | string[],
  ) {
    super(description)
  }
}
