/** A line to the point x, y, or a curve to it with two control points. The shape's middle is at x = 0. */
type Segment =
  [x: number, y: number] | [x1: number, y1: number, x2: number, y2: number, x: number, y: number]

/** The SVG path of a symmetrical shape. Only its right half is given, from top to bottom. */
export function symmetricOutline(start: [x: number, y: number], ...half: Segment[]): string {
  const down = half.map(points => `${points.length === 2 ? 'L' : 'C'}${points.join(' ')}`)
  const corners = [start, ...half.map(points => points.slice(-2))]
  const up = half.map((points, index) => {
    const [x = 0, y = 0] = corners[index]!
    if (points.length === 2) return `L${-x} ${y}`
    const [x1, y1, x2, y2] = points
    return `C${-x2} ${y2} ${-x1} ${y1} ${-x} ${y}`
  })
  const [bottomX = 0, bottomY = 0] = corners.at(-1)!
  return [`M${start.join(' ')}`, ...down, `L${-bottomX} ${bottomY}`, ...up.reverse(), 'Z'].join('')
}
