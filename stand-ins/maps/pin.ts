/** The shapes of a map pin, 26 by 36 pixels, for an SVG picture. Its tip is at the bottom in the middle. */
export const PIN_SHAPES =
  '<path d="M13 35C10 26 1 22 1 12.5a12 12 0 0 1 24 0C25 22 16 26 13 35z" fill="#c8372d" stroke="#8f1f18"/><circle cx="13" cy="12.5" r="4.5" fill="#7a1712"/>'

export const PIN_PICTURE_URL = `data:image/svg+xml,${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" width="26" height="36">${PIN_SHAPES}</svg>`,
)}`
