import { messages } from '../../../common/message-service'
import { type DeviceInfo, type NativeShell, shellPlugin } from '../../../outside/native-shell'
import { lazyService } from '../../../tools/lazy-service'
import { hasNativeShell } from '../../../tools/native-shell'

const SCAN_HINT = 'Place a barcode inside the scan area'

/**
 * The phone's functions, which the native shell around the app offers. In a browser, they do nothing, and
 * only `scanBarcode()` fails.
 */
class NativeShellService {
  /** Whether the app runs in the native shell. False in a browser, even on a phone. */
  isPhone(): boolean {
    return hasNativeShell()
  }

  isIos(): boolean {
    return this.isPlatform('iOS')
  }

  isAndroid(): boolean {
    return this.isPlatform('Android')
  }

  isPlatform(name: string): boolean {
    return this.deviceInfo()?.platform?.toLowerCase() === name.toLowerCase()
  }

  deviceInfo(): DeviceInfo | null {
    const device = shellPlugin('device')
    return device ? { ...device } : null
  }

  hideSplash() {
    shellPlugin('splashScreen')?.hide()
  }

  /** With `true`, the phone no longer scrolls to a field that gets the focus, and leaves that to our page. */
  disableKeyboardScroll(disable: boolean) {
    shellPlugin('keyboard')?.disableScroll(disable)
  }

  /** Hides or shows the bar above an iPhone's keyboard, with arrows to the next field and "Done". */
  hideKeyboardAccessoryBar(hide: boolean) {
    shellPlugin('keyboard')?.hideAccessoryBar(hide)
  }

  /** Resolves with undefined if the shopper cancels, and rejects if the scanner fails. */
  async scanBarcode(): Promise<{ text: string } | undefined> {
    const scanner = shellPlugin('barcodeScanner')
    if (!scanner) throw new Error('This device cannot scan barcodes.')
    // The iPhone's scanner doesn't show the `prompt`.
    if (this.isIos()) await messages().alert(SCAN_HINT)
    const { cancelled, ...scan } = await scanner.scan({
      preferFrontCamera: false,
      showFlipCameraButton: true,
      prompt: SCAN_HINT,
      formats: 'UPC_E,UPC_A,EAN_8,EAN_13',
    })
    return cancelled ? undefined : scan
  }

  /** Shows the way to an address in the phone's maps app. Returns undefined if the shell can't do that. */
  openMap(...directions: Parameters<NonNullable<NativeShell['navigation']>['navigate']>) {
    return shellPlugin('navigation')
      ?.navigate(...directions)
      .catch(failure => console.error('Error launching navigator app:', failure))
  }
}

export const nativeShell = lazyService(() => new NativeShellService())
