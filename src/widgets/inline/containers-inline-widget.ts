import type { ActionsOf } from '../../bridge/action-table'
import { errorLog } from '../../bridge/page/log'
import { fetchAPI } from '../../bridge/resource-storage'
import type { Operation } from '../../bridge/widget-endpoint'
import type { ContainerRecord } from '../../client/records/container'
import type { SearchParams } from '../../client/records/search'
import { cartStore } from '../../models/cart-store'
import { openURL } from '../../tools/open-url'
import { absoluteStoreUrl } from '../../tools/store-page-url'
import { CONTAINERS_MESSAGES, type ContainersParams } from '../containers-widget'
import { createFailureNotice } from '../load-failure-notice'
import { CustomElementWidget } from './custom-element-widget'

interface ContainersInlineParams extends ContainersParams {
  /** The custom element that shows the products, if the merchant's page has already created it. */
  existing_element?: HTMLElement
}

/** Shows a container, a store's block of products and pictures, in the merchant's page without a frame. */
export class ContainersInlineWidget extends CustomElementWidget<'Containers'> {
  merchant_id: string
  container_id: string
  query_params?: SearchParams
  store_front_url?: string
  /** The site to which a relative `store_front_url` belongs: "https://wine.example". */
  host_url?: string
  private readonly actions: ActionsOf<'tappedPage'> = {
    openURL: ({ url }) => openURL(url),
    useCoupon: ({ coupon_name }) => {
      cartStore().useCoupon(coupon_name)
      alert(`The coupon ${coupon_name} was added to this order!`)
    },
    showMessage: params => super.runElementAction('showMessage', params),
  }
  /** The messages for which the merchant's page has set a callback. */
  private readonly handledMessages = new Set<string>()

  constructor(element: string | Element, params: ContainersInlineParams, onReady?: () => void) {
    const { existing_element, ...settings } = params
    super('Containers', element, settings, onReady)
    this.merchant_id = params.merchant_id
    this.container_id = params.container_id
    this.query_params = params.query_params
    this.store_front_url = params.store_front_url
    this.host_url = params.host_url
    this.handleElementActions(true)
    this.registerMessages(CONTAINERS_MESSAGES)
    if (existing_element) this.setUpElement(existing_element)
    else void this.load()
  }

  /** The URL of the store's page on the merchant's site, for links to products. */
  getStoreUrl(): string | undefined {
    return absoluteStoreUrl(this.store_front_url, this.host_url)
  }

  /** Performs an action for other code on the page: `performAction({ action: 'openProduct', params })`. */
  performAction({ action, params }: { action: string; params?: unknown }) {
    this.runElementAction(action, Object(params))
  }

  override on(...[message, callback]: Parameters<CustomElementWidget<'Containers'>['on']>) {
    this.handledMessages.add(message)
    super.on(message, callback)
  }

  protected override runElementAction(name: string, params: Record<string, unknown>) {
    // Stores' banners spell an action as "use_coupon" or "useCoupon".
    const action = name.replace(/_(.)/g, (_, letter) => letter.toUpperCase())
    if (Object.hasOwn(this.actions, action))
      this.actions[action as keyof typeof this.actions](params as never)
    else if (this.handledMessages.has(action)) {
      const isProduct = action === 'openProduct'
      const product = { merchant_id: this.merchant_id, product_id: params.id }
      this.runCallback(action as Operation<'Containers'>, isProduct ? product : params)
    } else if (this.performActionCallback) this.performActionCallback(action, params)
    else console.error('Could not find action implementation for', name, params)
  }

  private readonly load = async () => {
    const { merchant_id, container_id, query_params, element } = this
    const answer = await fetchAPI<ContainerRecord>(`merchants/${merchant_id}/web_categories.json`, {
      with_open_category_id: true,
      container_id,
      ...(query_params && { search_params: query_params }),
    })
    if (!answer) return element?.append(createFailureNotice(this.load))
    const container = answer.data
    if (container) this.setUpElement(this.addElement('container', { container }))
    else errorLog(`Nothing came of what the store has arranged as "${container_id}".`)
  }

  private setUpElement(element: HTMLElement) {
    const storeUrl = this.getStoreUrl()
    if (storeUrl) element.setAttribute('store-url', storeUrl)
    this.customElement = element
  }
}
