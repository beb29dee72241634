import { service } from '../tools/service'
import { BaseActionsService } from './base-actions-service'

/** Performs actions in this window. The phone app and widgets' pages provide their own services for it. */
export const actionsService = service(() => new BaseActionsService())
