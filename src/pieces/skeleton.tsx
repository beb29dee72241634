interface SkeletonProps {
  /** The widths of its lines, in the shape of what comes: "40%", "85%". */
  lines: readonly string[]
  /** Begins with a picture's place: a bottle's, or a wide one. */
  picture?: boolean | 'wide'
}

/** Stands where something is about to come. */
export function Skeleton({ lines, picture }: SkeletonProps) {
  return (
    <div class="pm-skeletons" aria-hidden="true">
      {picture && <div class={`pm-skeleton picture ${picture === 'wide' ? 'wide' : ''}`} />}
      {lines.map(width => (
        <div class="pm-skeleton" style={{ width }} />
      ))}
    </div>
  )
}
