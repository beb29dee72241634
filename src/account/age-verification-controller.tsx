import { AgeVerification } from '../common/age-verification'
import { BaseWidgetController } from '../common/base-widget-controller'
import { singleFlight } from '../tools/single-flight'
import { runLater } from '../view/run-later'
import { States } from '../view/states'

interface AgeParams {
  header: string
  description?: string
}

/** The page with the age check. The merchant's page sends the question, and acts on the answer. */
export class AgeVerificationController extends BaseWidgetController<'AgeVerification'> {
  /** The question is drawn a moment after the start, when the store's colours should have arrived. */
  private hasWaitedForColors = false
  /** Ignores further taps until the merchant's page has answered the first one. */
  private readonly ageCheck = singleFlight((isAdult: boolean) =>
    this.makeCall(isAdult ? 'onLegalAge' : 'onUnderAge'),
  )

  override readonly states = new States({
    widget: {
      url: '/widget/:web_id?age_params:json',
      view: ({ age_params }: { age_params?: AgeParams }) =>
        age_params && this.hasWaitedForColors && this.question(age_params),
    },
  })

  override start() {
    super.start()
    this.notifyReady()
    runLater(150, () => {
      this.hasWaitedForColors = true
    })
  }

  private readonly notifyDrawn = (question: Element | null) => {
    if (question) this.makeCall('questionDrawn')
  }

  private question({ header, description }: AgeParams) {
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
