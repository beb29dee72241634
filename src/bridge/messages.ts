import { service } from '../tools/service'
import { Channel } from './channel'
import { pellmoraWidget } from './pellmora-widget'

/** This window's own channel. */
export const messages = service(() => new Channel(window, pellmoraWidget))
