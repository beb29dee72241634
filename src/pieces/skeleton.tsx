interface SkeletonProps {
  /** The widths of the bars, similar to the text that is loading: "40%", "85%". */
  lines: readonly string[]
  /** Adds an area for a picture above the bars: upright like a bottle's picture, or wide. */
  picture?: boolean | 'wide'
}

/** Grey bars in place of content that is loading. */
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
