import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { CoveringMessage, coverApp } from './cover-app'

/** Tells shoppers that they are too young. The message stays until they quit the app. */
export function showTooYoungMessage() {
  coverApp(TooYoungMessage)
  tracker().trackView('Under21', 'under_21')
}

function TooYoungMessage() {
  return (
    <CoveringMessage title="Oh Noes">
      <h1 tabIndex={-1} data-autofocus>
        Oh Noes
      </h1>
      <i class="icon fa fa-frown" />
      <p class="under-21">
        You Must Be Over <b>21</b> To Use This App
      </p>
    </CoveringMessage>
  )
}
