import { blackOrWhiteOn, luminance, luminanceContrast, mix, type Rgb } from './rgb'

/** Makes a colour darker or lighter, until it has enough contrast to all these backgrounds. */
export function visibleShade(backgrounds: readonly Rgb[], color: Rgb, minContrast: number): Rgb {
  const blackOrWhite = blackOrWhiteOn(backgrounds[0]!)
  const lights = backgrounds.map(luminance)
  const isTooFaint = (light: number) =>
    lights.some(background => luminanceContrast(background, light) < minContrast)
  let shade = color
  for (let step = 1; step <= 20 && isTooFaint(luminance(shade)); step++)
    shade = mix(color, blackOrWhite, step / 20)
  return shade
}
