import { lazyService } from '../tools/lazy-service'
import { BaseActionsService } from './base-actions-service'

/**
 * Does what a tap on a banner, a tile or a notification asks for, like opening a product. The phone app and
 * the widgets replace this service by their own when they start.
 */
export const actionsService = lazyService(() => new BaseActionsService())
