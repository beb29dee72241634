import { AgeVerification } from '../common/age-verification'
import { BaseWidgetController } from '../common/base-widget-controller'
import { singleFlight } from '../tools/single-flight'
import { runLater } from '../view/run-later'
import { States } from '../view/states'

interface AgeParams {
  header: string
  description?: string
}

/** The age gate's page: the merchant's page gives the question and acts on the answer. */
export class AgeVerificationController extends BaseWidgetController<'AgeVerification'> {
  /** The question waits until the store's colours had time to arrive. */
  private innerReadyCalled = false
  /** While the merchant's page is busy, a visitor may tap again. */
  private readonly ageCheck = singleFlight((isAdult: boolean) =>
    this.makeCall(isAdult ? 'onLegalAge' : 'onUnderAge'),
  )

  override readonly states = new States({
    widget: {
      url: '/widget/:web_id?age_params:json',
      view: ({ age_params }: { age_params?: AgeParams }) =>
        age_params && this.innerReadyCalled && this.question(age_params),
    },
  })

  override start() {
    super.start()
    this.notifyReady()
    runLater(150, () => {
      this.innerReadyCalled = true
    })
  }

  private readonly tellDrawn = (question: Element | null) => {
    if (question) this.makeCall('questionDrawn')
  }

  private question({ header, description }: AgeParams) {
    return (
      <div id="pm-age-verification-wrapper" ref={this.tellDrawn}>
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
