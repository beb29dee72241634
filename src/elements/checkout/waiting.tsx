import { Spinner } from '../../pieces/spinner'

/** Stands where a list's first card will. */
export function Waiting() {
  return (
    <div class="list-waits" role="status" aria-label="Loading">
      <Spinner />
    </div>
  )
}
