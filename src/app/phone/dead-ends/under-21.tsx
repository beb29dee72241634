import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { DeadEnd, openDeadEnd } from './dead-end'

/** Tells the shopper that she is too young. The message stays until she closes the app. */
export function showUnder21() {
  openDeadEnd(Under21)
  tracker().trackView('Under21', 'under_21')
}

function Under21() {
  return (
    <DeadEnd title="Oh Noes">
      <h1 tabIndex={-1} data-autofocus>
        Oh Noes
      </h1>
      <i class="icon fa fa-frown" />
      <p class="under-21">
        You Must Be Over <b>21</b> To Use This App
      </p>
    </DeadEnd>
  )
}
