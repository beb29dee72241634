import type { DeviceInfo } from '../../../outside/native-shell'

interface AppDetails {
  storeName?: string
  /** The app's version. */
  version: string
  /** The phone. Null in a browser. */
  device?: DeviceInfo | null
}

/**
 * Returns a `mailto:` link. The text of its email already names the store, the app's version and the phone.
 */
export function createFeedbackLink(
  { storeName = '', version, device }: AppDetails,
  receiver: string,
): string {
  const { model = '', platform = '', version: system = '', manufacturer = '' } = device ?? {}
  const lines = [
    '',
    '',
    '---> Do Not Delete:',
    `${storeName} v.${version},`,
    `Model: ${model}, Platform: ${platform}, Version: ${system}, Manufacturer: ${manufacturer}`,
    '<---',
  ]
  const body = encodeURIComponent(lines.join('\r\n'))
  return `mailto:${receiver}?subject=${encodeURIComponent(storeName)}&body=${body}`
}
