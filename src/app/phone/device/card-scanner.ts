import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { type CardScanResult, shellPlugin } from '../../../outside/native-shell'

/**
 * Not a hook, despite its name: scans a credit card with the phone's camera. Resolves with undefined if the
 * shopper cancels the scan.
 */
export async function useCardScanner(): Promise<CardScanResult | undefined> {
  const scanner = shellPlugin('cardScanner')
  if (!scanner) throw new Error('Card Scanner does not work on your device')
  tracker().trackEvent('Customer', 'cardScanner')
  return scanner.scan({
    requireExpiry: true,
    requireCVV: true,
    requirePostalCode: true,
    requireCardholderName: true,
    suppressManualEntry: false,
    suppressConfirmation: false,
    hideLogo: true,
    keepApplicationTheme: false,
  })
}
