/** Thrown when the client is used wrongly, before any request is sent. */
export class PellmoraSDKError extends Error {
  override name = 'PellmoraSDKError'
}
