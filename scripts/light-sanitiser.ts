import type { Plugin } from 'vite'

const UNUSED = [
  // What formulas and pictures' filters are made of. Both stay forbidden, as `sanitise` has it.
  /(?<=const (?:mathMl\$1|mathMl|mathMlDisallowed|svgFilters) = freeze\(\[)[^\]]+/g,
  // Left by the package's own compiler; nothing calls it.
  /^AsyncGenerator\.prototype.*?^};$/ms,
]

/** What is never allowed needs no names. A version of the sanitiser that looks different stays whole. */
export function lighten(code: string): string {
  return UNUSED.reduce((rest, part) => rest.replace(part, ''), code)
}

export const lightSanitiser: Plugin = {
  name: 'light-sanitiser',
  transform: { filter: { id: /dompurify/ }, handler: code => lighten(code) },
}
