import { whenPageLoaded } from '../bridge/page-loaded'
import { type Pages, showPage } from '../common/show-page'
import { NotificationsController } from '../notifications/notifications-controller'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/notifications'>> = {
  'pellmora-notifications': { Notifications: NotificationsController },
}
whenPageLoaded(element => showPage(pages, element))
