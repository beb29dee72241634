import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { type CardScanResult, shellPlugin } from '../../../outside/native-shell'

/** Reads a card with the phone's camera. Answers nothing when the shopper gave up. */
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
