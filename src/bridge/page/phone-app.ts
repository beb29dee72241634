/** The phone app's page carries this mark, in its native shell as in a browser. */
export function isPhoneApp(): boolean {
  return document.getElementById('mobile_client') !== null
}
