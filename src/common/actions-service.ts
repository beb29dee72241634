import { lazyService } from '../tools/lazy-service'
import { BaseActionsService } from './base-actions-service'

/**
 * Performs the actions of banners, tiles and notifications in this window. The phone app and the widgets'
 * pages replace this service by their own at their start.
 */
export const actionsService = lazyService(() => new BaseActionsService())
