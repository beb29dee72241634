import { blackOrWhiteOn, luminance, luminanceContrast, mix, type Rgb } from './rgb'

/** The colour, darker or lighter by no more than it takes to be seen on all the grounds. */
export function visibleShade(grounds: readonly Rgb[], color: Rgb, enough: number): Rgb {
  const end = blackOrWhiteOn(grounds[0]!)
  const lights = grounds.map(luminance)
  const isHidden = (light: number) =>
    lights.some(ground => luminanceContrast(ground, light) < enough)
  let shade = color
  for (let step = 1; step <= 20 && isHidden(luminance(shade)); step++)
    shade = mix(color, end, step / 20)
  return shade
}
