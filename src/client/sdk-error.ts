/** The client was used wrongly. Thrown at once, before anything is sent. */
export class PellmoraSDKError extends Error {
  override name = 'PellmoraSDKError'
}
