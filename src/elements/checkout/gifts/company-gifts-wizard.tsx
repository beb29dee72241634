import { Component, createRef } from 'preact'
import { recoverFocusIn } from '../../../pieces/recover-focus'
import { scrollToStart } from '../../../pieces/scroll-to-start'
import { StepBack } from '../../../pieces/step-back'
import { Tabs } from '../../../pieces/tabs'
import { ChooseGift } from './choose-gift'
import { EditRecipients } from './edit-recipients'
import { getGiftWizard, type StepName, type StepTab } from './gift-wizard'
import { OrderSummary } from './order-summary'
import { UploadRecipients } from './upload-recipients'

interface CompanyGiftsWizardProps {
  merchantId?: string
  /** The backend's id for the list of gifts that the store proposes, not the id of an HTML element. */
  containerId?: string
}

/** A wizard for companies that send gifts to many people. It is empty until the page has set `merchantId`. */
export function CompanyGiftsWizard({ merchantId, containerId }: CompanyGiftsWizardProps) {
  if (!merchantId) return null
  return (
    <GiftWizardView
      key={JSON.stringify([merchantId, containerId])}
      merchantId={merchantId}
      containerId={containerId}
    />
  )
}

const STEP_VIEWS = {
  choose_gift: ChooseGift,
  add_recipients: UploadRecipients,
  edit_details: EditRecipients,
  payment: OrderSummary,
}

class GiftWizardView extends Component<CompanyGiftsWizardProps & { merchantId: string }> {
  private readonly wizard = getGiftWizard(this.props.merchantId)
  private readonly element = createRef<HTMLDivElement>()
  private shownStep?: StepName

  override componentDidMount() {
    this.shownStep = this.wizard.step
    this.wizard.load()
    document.addEventListener('visibilitychange', this.reloadWhenVisible)
  }

  override componentWillUnmount() {
    document.removeEventListener('visibilitychange', this.reloadWhenVisible)
  }

  /**
   * Loads the recipients again when the shopper returns from another window, where the list may have changed.
   */
  private readonly reloadWhenVisible = () => {
    if (!document.hidden) void this.wizard.order?.reload()
  }

  override componentDidUpdate() {
    this.wizard.updateOrderAndPrice()
    const { step } = this.wizard
    if (this.shownStep === step) return
    this.shownStep = step
    scrollToStart(this.element.current!)
    // The button that had the focus was removed with its step, so the title of the new step gets the focus.
    recoverFocusIn(this.element.current)
  }

  render({ merchantId, containerId }: CompanyGiftsWizardProps & { merchantId: string }) {
    const { wizard } = this
    const { step } = wizard
    const Body = STEP_VIEWS[step]
    return (
      <div ref={this.element} class="corporate-orders">
        {wizard.undoableSteps.map(earlier => (
          <StepBack key={earlier} onBack={() => wizard.openStep(earlier)} />
        ))}
        <Tabs
          label="Steps"
          tabs={wizard.tabs.map(tab => ({
            ...tab,
            title: renderTabTitle(tab),
            class: getTabClass(tab, step),
          }))}
          selected={step}
          onSelect={wizard.openStep}
        >
          <Body wizard={wizard} merchantId={merchantId} containerId={containerId} />
        </Tabs>
      </div>
    )
  }
}

function getTabClass({ value, isDone }: StepTab, step: StepName): string {
  if (value === step) return 'pm-primary-alt-color'
  return isDone ? 'tab-done' : ''
}

function renderTabTitle({ title, subtitle, isDone }: StepTab) {
  return (
    <>
      <span>
        {title} {isDone && <i class="fa fa-check" role="img" aria-label="done" />}
      </span>
      {subtitle && <small>{subtitle}</small>}
    </>
  )
}
