import { blackOrWhiteOn, luminance, luminanceContrast, mix, type Rgb } from './rgb'

/** Makes a colour darker or lighter, until it has enough contrast to all these backgrounds. */
export function visibleShade(grounds: readonly Rgb[], color: Rgb, minContrast: number): Rgb {
  const blackOrWhite = blackOrWhiteOn(grounds[0]!)
  const lights = grounds.map(luminance)
  const isHidden = (light: number) =>
    lights.some(ground => luminanceContrast(ground, light) < minContrast)
  let shade = color
  for (let step = 1; step <= 20 && isHidden(luminance(shade)); step++)
    shade = mix(color, blackOrWhite, step / 20)
  return shade
}
