/** Large and bold texts, as on buttons, need at least this much contrast. */
const ENOUGH = 3

const NAMED: Record<string, string> = { white: '#ffffff', black: '#000000' }

/**
 * The wanted text colour where it can be read on a background; otherwise black or white. A store
 * that chose a pale yellow for its buttons still has white for their texts. Colours that are
 * neither hexadecimal nor black or white are taken as wanted.
 */
export function legibleOn(background: string, text: string): string {
  const below = luminance(background)
  const above = luminance(text)
  if (below === undefined || above === undefined) return text
  const contrast = (Math.max(below, above) + 0.05) / (Math.min(below, above) + 0.05)
  if (contrast >= ENOUGH) return text
  return below > 0.179 ? 'black' : 'white'
}

/** How light a colour is to the eye, from 0 to 1. */
function luminance(color: string) {
  const digits = (NAMED[color] ?? color).match(/^#(?:([\da-f]{2}){3}|[\da-f]{3})$/i)?.[0].slice(1)
  if (!digits) return undefined
  const size = digits.length / 3
  const [red, green, blue] = [0, 1, 2].map(channel => {
    const part = digits.slice(channel * size, (channel + 1) * size)
    const light = Number.parseInt(size === 1 ? part + part : part, 16) / 255
    return light <= 0.04045 ? light / 12.92 : ((light + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue!
}
