import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import '../tools/late-scripts'
import { inBackground } from '../tools/in-background'
import { importWithRetry } from '../widgets/import-with-retry'
import { ClubsDeployer } from './base/clubs-deployer'
import type { PanelName } from './panels/panel-definition'
import { sidePanels } from './panels/side-panels'
import { reportMissing } from './site/page-advice'
import { WineClubProvider } from './site/providers'

/** Few sites have a page for wine clubs, so this code loads late. */
const loadClubCode = () => import('./place-single-club')

/** Places a panel with a store's wine clubs on a merchant's page. A single club can show in the page itself. */
export class WineClub extends ClubsDeployer {
  protected override readonly startsSiteTrackers = false
  /** Whether a club opens in the merchant's page, and not in the panel with all clubs. */
  readonly shouldLinkToPlanPage: boolean

  constructor(
    readonly element: HTMLElement,
    merchantId: string,
    colorScheme?: Partial<ColorSchemeMap>,
    shouldLinkToPlanPage?: boolean | number | string,
    /** The URL of the site's page for single clubs, if the site has one. */
    readonly redirectSinglePlanUrl?: string,
  ) {
    const config = { merchantId, colorScheme }
    super(new WineClubProvider(config))
    this.shouldLinkToPlanPage = [true, 1, '1'].includes(shouldLinkToPlanPage ?? false)
    this.sendPageName()
  }

  override deploy() {
    // Starts now, so that the code is here when the site's key and configuration are.
    inBackground(loadClubCode())
    super.deploy()
  }

  /** Called by `deploy` when the site's configuration has loaded. */
  _deploy() {
    if (reportMissing('WineClub', { element: this.element, merchantId: this.merchantId })) return
    this.setUpClubsPage(['cart', 'customerProfile', 'wineClub'])
    const clubs = this.placePanel('wineClub')
    void this.placePanel('cart')
    void this.placePanel('customerProfile')
    void importWithRetry(loadClubCode, () => this.element).then(({ placeSingleClub }) =>
      placeSingleClub(this, clubs),
    )
  }

  /** When the shopper goes back from the cart or the account, the clubs open again. */
  onPanelMessage(_panel: PanelName, message: string) {
    if (message === 'goBack') void sidePanels().openWhenReady('wineClub')
  }
}
