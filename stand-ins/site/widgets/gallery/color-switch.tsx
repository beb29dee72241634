/*
 * Offers two color schemes as toggle buttons. One is applied as soon as the module loads, so pages
 * that import it have their colors before they render.
 */
import { color_scheme } from '../../../../src/bridge/colors/color-scheme'

const COLOR_SCHEMES = {
  Cellar: {
    pm_yellow: '#7a2335',
    pm_main_alt: '#7a2335',
    pm_header: '#fbf6ee',
    pm_black: '#ffffff',
    pm_background_alt: '#8d7f76',
  },
  Harbour: {
    pm_yellow: '#f2c14e',
    pm_main_alt: '#f2c14e',
    pm_header: '#14242b',
    pm_black: '#1b3038',
    pm_background_alt: '#9fb4bb',
  },
}

/**
 * Only the exact hash "#Harbour" picks that scheme; any other hash, or none, gives Cellar.
 */
let schemeName: keyof typeof COLOR_SCHEMES = location.hash === '#Harbour' ? 'Harbour' : 'Cellar'
color_scheme.update(COLOR_SCHEMES[schemeName])

export function ColorSwitch() {
  return (
    <>
      {(['Cellar', 'Harbour'] as const).map(name => (
        <button
          key={name}
          type="button"
          class={`pm-toggle-button ${name === schemeName ? 'active' : ''}`}
          aria-pressed={name === schemeName}
          onClick={() => {
            // Remembered for the active mark on the buttons. The hash isn't changed, so a reload
            // goes back to the scheme it names.
            schemeName = name
            color_scheme.update(COLOR_SCHEMES[name])
          }}
        >
          {name}
        </button>
      ))}
    </>
  )
}
