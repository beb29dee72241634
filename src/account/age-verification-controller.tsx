import { AgeVerification } from '../common/age-verification'
import { BaseWidgetController } from '../common/base-widget-controller'
import { joinRepeatedCalls } from '../tools/join-repeated-calls'
import { Router } from '../view/router'
import { runLater } from '../view/run-later'

/** The texts of the question, from the merchant's page. */
interface AgeQuestion {
  header: string
  description?: string
}

/**
 * The page that asks the shopper whether they are old enough. The merchant's page sends the texts, and acts on
 * the answer.
 */
export class AgeVerificationController extends BaseWidgetController<'AgeVerification'> {
  /** The question waits a moment for the store's colours, so that it doesn't change colour on the screen. */
  private hasWaitedForColors = false
  /** Sends the shopper's answer. Ignores further taps until the merchant's page has reacted to it. */
  private readonly ageCheck = joinRepeatedCalls((isAdult: boolean) =>
    this.makeCall(isAdult ? 'onLegalAge' : 'onUnderAge'),
  )

  override readonly router = new Router({
    widget: {
      url: '/widget/:web_id?age_params:json',
      view: ({ age_params }: { age_params?: AgeQuestion }) =>
        age_params && this.hasWaitedForColors && this.renderQuestion(age_params),
    },
  })

  override start() {
    super.start()
    this.notifyReady()
    runLater(150, () => {
      this.hasWaitedForColors = true
    })
  }

  private readonly notifyDrawn = (element: Element | null) => {
    if (element) this.makeCall('questionDrawn')
  }

  private renderQuestion({ header, description }: AgeQuestion) {
    return (
      <div id="pm-age-verification-wrapper" ref={this.notifyDrawn}>
        <div class="pm-secondary-background">
          <AgeVerification
            header={header}
            description={description}
            onVerification={this.ageCheck}
          />
        </div>
      </div>
    )
  }
}
