import type { ColorSchemeMap } from './colors/color-scheme-sheet'

/**
 * What a merchant's page sets for the page of a widget, sent once that has started. Each page adds
 * here what it reads; what it does not know, it leaves alone.
 */
export interface InitializationParams {
  color_scheme?: Partial<ColorSchemeMap>
  /** Leaves the widget's route out of the address of the merchant's page. */
  disable_location_hash_sync?: boolean
}
