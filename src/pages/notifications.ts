/*
 * Starts the notifications page: after loading, the page's element goes to `showPage` together
 * with the table that lists its controller by body id.
 */
import { whenPageLoaded } from '../bridge/page-loaded'
import { type ControllersByElementId, showPage } from '../common/show-page'
import { NotificationsWidgetController } from '../notifications/notifications-widget-controller'
import type { BodyIdsOf } from './served'

const controllers: ControllersByElementId<BodyIdsOf<'scripts/notifications'>> = {
  'pellmora-notifications': { Notifications: NotificationsWidgetController },
}
whenPageLoaded(element => showPage(controllers, element))
