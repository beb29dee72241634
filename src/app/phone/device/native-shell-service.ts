import { messages } from '../../../common/message-service'
import { type DeviceInfo, type NativeShell, shellPlugin } from '../../../outside/native-shell'
import { hasNativeShell } from '../../../tools/native-shell'
import { service } from '../../../tools/service'

const SCAN_AREA = 'Place a barcode inside the scan area'

/** The phone around the app. In a browser there is none: it answers no, and does nothing. */
class NativeShellService {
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

  /** Whether the page brings a focused field into sight itself; otherwise the shell does. */
  disableKeyboardScroll(disable: boolean) {
    shellPlugin('keyboard')?.disableScroll(disable)
  }

  hideKeyboardAccessoryBar(hide: boolean) {
    shellPlugin('keyboard')?.hideAccessoryBar(hide)
  }

  /** Answers what was read, or nothing when the shopper gave up. Fails when the scanner does. */
  async scanBarcode(): Promise<{ text: string } | undefined> {
    const scanner = shellPlugin('barcodeScanner')
    if (!scanner) throw new Error('This device cannot scan barcodes.')
    // An iPhone's scanner does not say by itself what it wants.
    if (this.isIos()) await messages().alert(SCAN_AREA)
    const { cancelled, ...scan } = await scanner.scan({
      preferFrontCamera: false,
      showFlipCameraButton: true,
      prompt: SCAN_AREA,
      formats: 'UPC_E,UPC_A,EAN_8,EAN_13',
    })
    return cancelled ? undefined : scan
  }

  openMap(...way: Parameters<NonNullable<NativeShell['navigation']>['navigate']>) {
    return shellPlugin('navigation')
      ?.navigate(...way)
      .catch(failure => console.error('Error launching navigator app:', failure))
  }
}

export const nativeShell = service(() => new NativeShellService())
