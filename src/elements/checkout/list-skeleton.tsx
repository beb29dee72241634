/*
 * Shows two placeholder cards while a list loads, with a label that tells screen readers what the
 * empty shapes mean.
 */
import { Skeleton } from '../../pieces/skeleton'

export function ListSkeleton() {
  return (
    <div class="list-waits" role="status" aria-label="Loading">
      {[0, 1].map(() => (
        <div class="pm-feature pm-card">
          <div class="feature-picture" />
          <div class="feature-text">
            <Skeleton lines={['60%', '35%', '45%', '100%', '85%']} />
          </div>
        </div>
      ))}
    </div>
  )
}
