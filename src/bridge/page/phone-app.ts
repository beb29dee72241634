/** Whether this page is the phone app, in its native shell or in a browser. */
export function isPhoneApp(): boolean {
  return document.getElementById('mobile_client') !== null
}
