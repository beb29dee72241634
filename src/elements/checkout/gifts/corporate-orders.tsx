import { Component, createRef } from 'preact'
import { recoverFocusIn } from '../../../pieces/recover-focus'
import { scrollToStart } from '../../../pieces/scroll-to-start'
import { Tabs } from '../../../pieces/tabs'
import { ChooseGift } from './choose-gift'
import { corporateOrdersStoreFor, type StepName, type StepTab } from './corporate-orders-store'
import { EditRecipients } from './edit-recipients'
import { PaymentDetails } from './payment-details'
import { UploadRecipients } from './upload-recipients'

interface CorporateOrdersProps {
  merchantId?: string
  /** The id of the container, a list of products that the store has arranged, with the proposed gifts. */
  containerId?: string
}

/**
 * A wizard for companies that send gifts to many people. It shows nothing until the page has set `merchantId`,
 * which can be later than the page adds the element.
 */
export function CorporateOrders({ merchantId, containerId }: CorporateOrdersProps) {
  if (!merchantId) return null
  return (
    <Wizard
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
  payment: PaymentDetails,
}

class Wizard extends Component<CorporateOrdersProps & { merchantId: string }> {
  private readonly store = corporateOrdersStoreFor(this.props.merchantId)
  private readonly element = createRef<HTMLDivElement>()
  private shownStep?: StepName

  override componentDidMount() {
    this.shownStep = this.store.step
    this.store.begin()
    document.addEventListener('visibilitychange', this.reloadWhenVisible)
  }

  override componentWillUnmount() {
    document.removeEventListener('visibilitychange', this.reloadWhenVisible)
  }

  /**
   * Loads the recipients again when the shopper returns from another window, where the list may have changed.
   */
  private readonly reloadWhenVisible = () => {
    if (!document.hidden) void this.store.order?.reload()
  }

  override componentDidUpdate() {
    this.store.updatePurchase()
    const { step } = this.store
    if (this.shownStep === step) return
    this.shownStep = step
    scrollToStart(this.element.current!)
    // The button that had the focus was removed with its step, so the title of the new step gets the focus.
    recoverFocusIn(this.element.current)
  }

  render({ merchantId, containerId }: CorporateOrdersProps & { merchantId: string }) {
    const { store } = this
    const { step } = store
    const Body = STEP_VIEWS[step]
    return (
      <div ref={this.element} class="corporate-orders">
        <Tabs
          label="Steps"
          tabs={store.tabs.map(tab => ({ ...tab, title: titleOf(tab), class: classOf(tab, step) }))}
          selected={step}
          onSelect={store.select}
        >
          <Body store={store} merchantId={merchantId} containerId={containerId} />
        </Tabs>
      </div>
    )
  }
}

function classOf({ value, isDone }: StepTab, step: StepName): string {
  if (value === step) return 'pm-primary-alt-color'
  return isDone ? 'tab-done' : ''
}

function titleOf({ title, subtitle, isDone }: StepTab) {
  return (
    <>
      <span>
        {title} {isDone && <i class="fa fa-check" role="img" aria-label="done" />}
      </span>
      {subtitle && <small>{subtitle}</small>}
    </>
  )
}
