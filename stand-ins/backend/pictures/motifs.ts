/** The name of a small drawing, such as "sun". */
export type Motif = keyof typeof motifs

/** Small drawings for labels, logos and banners. Most of their coordinates are between -50 and 50. */
export const motifs = {
  // Like the other motifs, this returns bare elements around the point 0, 0, so the caller has to
  // wrap them in a group that moves and scales them. The twelve rays are one upright line, turned
  // in steps of 30 degrees; it starts at 28, which leaves a gap around the disc of radius 20.
  sun: (ink: string, accent: string) =>
    `<circle r="20" fill="${accent}"/>${repeatInCircle(12, `<path d="M0-28V-42" stroke="${ink}" stroke-width="4" stroke-linecap="round"/>`)}`,
  hills: (ink: string, accent: string) =>
    `<circle cx="16" cy="-18" r="13" fill="${accent}"/><path d="M-50 30Q-24-22 2 12Q20-8 50 30Z" fill="${ink}"/><path d="M-40 30Q-18 0 4 30M-24 30Q-8 8 14 30" stroke="${accent}" stroke-width="2.5" fill="none"/>`,
  peak: (ink: string, accent: string) =>
    `<path d="M-48 32L-8-38L14 2L24-12L50 32Z" fill="${ink}"/><path d="M-8-38L-21-15L-12-20L-5-13L4-17Z" fill="${accent}"/>`,
  // Draws the same line at three heights, with the middle one in the accent colour. Each line has
  // four arcs of 23 units, from -46 to 46, and the "t" commands mirror the previous control point,
  // so crests and troughs alternate.
  wave: (ink: string, accent: string) =>
    [-16, 2, 20]
      .map(
        (y, index) =>
          `<path d="M-46 ${y}q11.5-15 23 0t23 0t23 0t23 0" stroke="${index === 1 ? accent : ink}" stroke-width="6" fill="none" stroke-linecap="round"/>`,
      )
      .join(''),
  leaf: (ink: string, accent: string) =>
    `<path d="M0 42C-36 22-34-20 0-44C34-20 36 22 0 42Z" fill="${accent}"/><path d="M0 46V-30M0 22L-17 6M0 22L17 6M0 2L-15-13M0 2L15-13" stroke="${ink}" stroke-width="3" fill="none" stroke-linecap="round"/>`,
  // Rows of three, two and one. Neighbours in a row are 20 apart with a radius of 10.5, so they
  // overlap slightly and leave no gap.
  grapes: (ink: string, accent: string) =>
    `${[
      [-20, -12],
      [0, -12],
      [20, -12],
      [-10, 5],
      [10, 5],
      [0, 22],
    ]
      .map(([x, y]) => `<circle cx="${x}" cy="${y}" r="10.5" fill="${accent}"/>`)
      .join(
        '',
      )}<path d="M0-24V-40Q14-46 26-34Q14-26 0-32" fill="none" stroke="${ink}" stroke-width="4" stroke-linecap="round"/>`,
  bird: (ink: string, accent: string) =>
    `<path d="M-46 4Q-20-4-8-18Q4-40 26-34L42-26L28-20Q30 10 0 20Q-14 24-24 36Q-24 22-18 14Q-32 14-46 4Z" fill="${ink}"/><circle cx="22" cy="-26" r="3" fill="${accent}"/>`,
  moon: (ink: string, accent: string) =>
    `<path d="M6-42A42 42 0 1 0 42 8A34 34 0 0 1 6-42Z" fill="${ink}"/><path d="M28-34l4 9l10 1l-8 6l3 10l-9-5l-9 5l3-10l-8-6l10-1Z" fill="${accent}"/>`,
  tower: (ink: string, accent: string) =>
    `<path d="M-34 38V-6H-20V-26H-12V-18H-4V-26H4V-18H12V-26H20V-6H34V38Z" fill="${ink}"/><path d="M-8 38V18a8 8 0 0 1 16 0V38Z" fill="${accent}"/><path d="M0-26V-46L16-40L0-34" fill="${accent}" stroke="${accent}" stroke-width="2"/>`,
  // The accent dot comes after the group, because inside it the dot would inherit the thick ink
  // stroke.
  anchor: (ink: string, accent: string) =>
    `<g fill="none" stroke="${ink}" stroke-width="6" stroke-linecap="round"><circle cy="-32" r="8"/><path d="M0-24V38M-16-12H16M-34 10Q-30 38 0 38Q30 38 34 10"/></g><circle cy="-32" r="4" fill="${accent}"/>`,
  thistle: (ink: string, accent: string) =>
    `<path d="M-18-12L-24-40L-10-28L0-46L10-28L24-40L18-12Z" fill="${accent}"/><path d="M-20-10Q0-22 20-10Q22 14 0 16Q-22 14-20-10Z" fill="${ink}"/><path d="M0 16V46M0 34Q-20 32-28 18M0 38Q20 36 28 22" stroke="${ink}" stroke-width="4.5" fill="none" stroke-linecap="round"/>`,
  // Seven leaves turn around their shared base at 0, 32, since the move is applied outside the
  // rotation. Even positions get ink, so the middle leaf, at index 3, is in the accent colour. The
  // outermost tips reach about 68 units to each side, further than most motifs.
  agave: (ink: string, accent: string) =>
    `${[-78, -52, -26, 0, 26, 52, 78].map((turn, index) => `<path transform="translate(0 32) rotate(${turn})" d="M-8 0Q-9-36 0-70Q9-36 8 0Z" fill="${index % 2 ? accent : ink}"/>`).join('')}`,
  // Each y is the middle of a pair of grains that meet on the stem. A pair is 24 units high and
  // the step is 16, so the pairs overlap.
  wheat: (ink: string, accent: string) =>
    `<path d="M0 46V-30" stroke="${ink}" stroke-width="3.5"/>${[-32, -16, 0, 16].map(y => `<path d="M0 ${y + 12}Q-22 ${y + 4}-18 ${y - 12}Q0 ${y - 6} 0 ${y + 12}Q0 ${y - 6} 18 ${y - 12}Q22 ${y + 4} 0 ${y + 12}" fill="${accent}"/>`).join('')}`,
  diamond: (ink: string, accent: string) =>
    `<path d="M0-44L34 0L0 44L-34 0Z" fill="${ink}"/><path d="M0-26L20 0L0 26L-20 0Z" fill="${accent}"/>`,
  // The circles inherit the missing fill from the group; without it they would be solid black
  // discs that hide each other.
  rings: (ink: string, accent: string) =>
    `<g fill="none" stroke-width="5"><circle r="40" stroke="${ink}"/><circle r="27" stroke="${accent}"/><circle r="14" stroke="${ink}"/></g>`,
  feather: (ink: string, accent: string) =>
    `<path d="M-30 44Q-34-14 30-46Q40 4-14 26Z" fill="${accent}"/><path d="M-36 50Q-12 10 24-36M-16 18L-22-4M-4 4L-6-20M-12 14L12 12" stroke="${ink}" stroke-width="3" fill="none" stroke-linecap="round"/>`,
  // The foliage covers the branches, so part of the trunk is drawn a second time at the end to
  // show in front of it.
  tree: (ink: string, accent: string) =>
    `<path d="M0 46V0M0 22L-16 8M0 14L16 0" stroke="${ink}" stroke-width="5" stroke-linecap="round"/>${[
      [0, -28, 18],
      [-22, -8, 15],
      [22, -12, 15],
      [0, -6, 14],
    ]
      .map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="${accent}"/>`)
      .join('')}<path d="M0 30V-10" stroke="${ink}" stroke-width="5"/>`,
  fish: (ink: string, accent: string) =>
    `<path d="M-46 0Q-14-34 22-4L44-22Q38 0 44 22L22 4Q-14 34-46 0Z" fill="${ink}"/><circle cx="-26" cy="-4" r="4" fill="${accent}"/><path d="M-10-14Q-2 0-10 14M4-11Q10 0 4 11" stroke="${accent}" stroke-width="3" fill="none"/>`,
  crown: (ink: string, accent: string) =>
    `<path d="M-38 26L-44-18L-20 2L0-34L20 2L44-18L38 26Z" fill="${accent}"/><path d="M-38 34H38" stroke="${ink}" stroke-width="7"/><circle cy="-38" r="5" fill="${ink}"/>`,
} satisfies Record<string, (ink: string, accent: string) => string>

/**
 * The rotation is around 0, 0, so the shape must be drawn away from that point. The angles start
 * at 0 and stop one step before 360, which would cover the first copy: for 12 copies the last
 * angle is 330.
 */
function repeatInCircle(times: number, shape: string): string {
  return Array.from(
    { length: times },
    (_, index) => `<g transform="rotate(${(360 / times) * index})">${shape}</g>`,
  ).join('')
}
