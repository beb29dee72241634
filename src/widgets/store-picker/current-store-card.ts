import { color_scheme } from '../../bridge/colors/lasting-colors'
import { restoreWhenReplaced } from '../../bridge/page/restore-when-replaced'
import { call } from '../../bridge/remote-function'
import type { MerchantRecord } from '../../client/records/merchant'
import { BaseWidget, findElement } from '../base-widget'
import { createFailureNotice } from '../load-failure-notice'

/** A card in the merchant's page with the store that the shopper has chosen, and a button to change it. */
export class MultiStorePickerCurrentStoreWidget {
  private changeStore?: () => void

  constructor(
    element: string | Element,
    readonly currentMerchantId?: string,
    /** The record of the store `currentMerchantId`, if the caller already has it. */
    knownRecord?: MerchantRecord,
  ) {
    if (currentMerchantId) void this.draw(findElement(element)!, currentMerchantId, knownRecord)
  }

  onChangeStore(callback: () => void) {
    this.changeStore = callback
  }

  private async draw(element: Element, merchantId: string, knownRecord?: MerchantRecord) {
    const merchant =
      knownRecord ?? (await call('SDK_getMerchant', merchantId).catch(() => undefined))
    // The card has the only button for changing the store, so the shopper must be able to load it again.
    if (!merchant)
      return element.append(createFailureNotice(() => void this.draw(element, merchantId)))
    const { street_address, city, state, zipcode, country_code } = merchant.address ?? {}
    const town = [city, [state, zipcode].filter(Boolean).join(' '), country_code]
    const changeButton = textElement('button', 'Change', 'pm-clear-button pm-primary-color')
    changeButton.setAttribute('type', 'button')
    changeButton.addEventListener('click', () => this.changeStore?.())
    const card = textElement('div', '', 'shopping-from-widget-wrapper pm-view')
    card.append(
      textElement('small', 'Shopping From:'),
      textElement('b', merchant.name ?? ''),
      textElement('span', street_address ?? ''),
      textElement('span', town.filter(Boolean).join(', ')),
      changeButton,
    )
    color_scheme.update(BaseWidget.getColorScheme())
    element.append(card)
    restoreWhenReplaced(card)
  }
}

function textElement(
  tag: 'div' | 'button' | 'span' | 'small' | 'b',
  textContent: string,
  className = '',
) {
  return Object.assign(document.createElement(tag), { textContent, className })
}
