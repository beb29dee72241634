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
  /** What the store has arranged of its gifts. */
  containerId?: string
}

/** A company's gifts for many people. A page's script may name its store a moment after the element. */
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

const BODIES = {
  choose_gift: ChooseGift,
  add_recipients: UploadRecipients,
  edit_details: EditRecipients,
  payment: PaymentDetails,
}

class Wizard extends Component<CorporateOrdersProps & { merchantId: string }> {
  private readonly store = corporateOrdersStoreFor(this.props.merchantId)
  private readonly element = createRef<HTMLDivElement>()
  private shown?: StepName

  override componentDidMount() {
    this.shown = this.store.step
    this.store.begin()
    document.addEventListener('visibilitychange', this.lookAgain)
  }

  override componentWillUnmount() {
    document.removeEventListener('visibilitychange', this.lookAgain)
  }

  /** She may come from another window, where she has changed the list. */
  private readonly lookAgain = () => {
    if (!document.hidden) void this.store.order?.reload()
  }

  override componentDidUpdate() {
    this.store.updatePurchase()
    const { step } = this.store
    if (this.shown === step) return
    this.shown = step
    scrollToStart(this.element.current!)
    // The button that led here has gone with its step.
    recoverFocusIn(this.element.current)
  }

  render({ merchantId, containerId }: CorporateOrdersProps & { merchantId: string }) {
    const { store } = this
    const { step } = store
    const Body = BODIES[step]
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
