import { Component, createRef } from 'preact'
import { pellmoraWidget } from '../../../bridge/pellmora-widget'
import { waitForSiteKey } from '../../services/wait-for-site-key'
import { SignInPrompt } from '../sign-in-prompt'
import type { GiftWizard } from './gift-wizard'
import { giftsInCart } from './gifts-in-cart'
import { NavigationButtons } from './navigation-buttons'
import { WizardStep } from './wizard-step'

declare module '../../../bridge/pellmora-widget' {
  interface SdkGlobal {
    /** The widget that shows products which a store has selected. Of several such widgets, the newest. */
    containersWidget?: InstanceType<
      NonNullable<SdkGlobal['ContainersWidget' | 'ContainersInlineWidget']>
    >
  }
}

interface ChooseGiftProps {
  wizard: GiftWizard
  merchantId?: string
  containerId?: string
}

/** The shopper puts gifts into the cart. Each recipient gets everything that is in the cart. */
export class ChooseGift extends Component<ChooseGiftProps> {
  private readonly giftsElement = createRef<HTMLDivElement>()
  /** The backend refuses requests without the site's key, so the gifts load only when the page has this key. */
  private hasSiteKey = false

  override async componentDidMount() {
    await waitForSiteKey()
    this.hasSiteKey = true
    this.showGifts()
  }

  override componentDidUpdate() {
    this.showGifts()
  }

  /** Each render calls this function, because the script for the frame with the gifts can load late. */
  private showGifts() {
    const { merchantId, containerId } = this.props
    const { ContainersWidget } = pellmoraWidget
    const { current } = this.giftsElement
    if (!merchantId || !containerId || !ContainersWidget || !this.hasSiteKey) return
    if (!current || current.hasChildNodes()) return
    const params = {
      merchant_id: merchantId,
      container_id: containerId,
      enable_dynamic_height: true,
      disable_location_hash_sync: true,
    }
    const list = new ContainersWidget(current, params, widget =>
      widget.on('innerHeightChanged', height => {
        current.style.height = `${height}px`
      }),
    )
    pellmoraWidget.containersWidget = list
    if (list.iframe?.frame) giftsInCart().watchGiftList(list.iframe.frame)
  }

  render({ wizard }: ChooseGiftProps) {
    const { customer } = wizard
    return (
      <WizardStep
        title="CHOOSE A GIFT"
        note={customer !== null ? undefined : '*You must login to continue'}
        navigationButtons={
          <NavigationButtons
            showContinue
            enableContinue={Boolean(customer)}
            notifyContinue={wizard.goForward}
          >
            {customer === null && <SignInPrompt className="gift-login" reason="" />}
          </NavigationButtons>
        }
      >
        <div ref={this.giftsElement} id="pellmora-choose-gift-container" />
      </WizardStep>
    )
  }
}
