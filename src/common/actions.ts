import { service } from '../tools/service'
import { BaseActionsService } from './base-actions-service'

/** Performs the page's actions. Each kind of page provides its own. */
export const actions = service(() => new BaseActionsService())
