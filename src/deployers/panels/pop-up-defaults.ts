/*
 * Supplies the two parts of a panel definition that pop-ups share, so that a definition can spread
 * the result and add its own ids and listeners.
 */
import type { DeployerWithPanels, PanelDefinition } from './panel-definition'

interface Settings {
  merchant_id?: string
  show_header?: boolean
  disable_location_hash_sync?: boolean
}

type WidgetClass<Widget> = new (element: Element, settings: Settings, onReady: () => void) => Widget

/** How most pop-ups create their widget, and change to another store. */
export function createPopUpDefaults<Widget extends { setMerchant(merchantId: string): void }>(
  Widget: WidgetClass<Widget>,
  ownSettings?: (deployer: DeployerWithPanels) => object,
): Pick<PanelDefinition<Widget>, 'createWidget' | 'setStore'> {
  return {
    createWidget(element, onReady, _panels, deployer) {
      // `ownSettings` is spread last, so a pop-up can override these defaults as well as add to
      // them.
      const settings = {
        merchant_id: deployer.getMerchantId(),
        show_header: true,
        disable_location_hash_sync: true,
        ...ownSettings?.(deployer),
      }
      return new Widget(element, settings, onReady)
    },

    setStore(widget, { productsDeployer }, hasChanged) {
      // A new widget already got its store as `merchant_id`, so only a later change is passed on.
      if (hasChanged) widget.setMerchant(productsDeployer.getMerchantId())
    },
  }
}
