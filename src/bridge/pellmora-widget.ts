import type { InitParams } from '../client/client'

/**
 * The type of the global variable `pellmoraWidget`. It isn't a widget, but holds everything that our scripts
 * in one window share, like the list of frames. A module's variables can't do that, because several scripts
 * can each have their own copy of the module.
 *
 * A module that adds a member also declares the member's type, with `declare module './pellmora-widget'`.
 */
export interface SdkGlobal {
  /** The origin of the server from which our pages and scripts come. Empty on pages of that server itself. */
  hostName: string
  /** Always empty. Older merchants' pages may read it. */
  iframeContainer: string
  /** The windows of all our frames on this page, oldest first, including removed frames. */
  iframes: Window[]
  /** The `<iframe>` elements of our frames, in the same order as their windows in `iframes`. */
  frameElements: HTMLIFrameElement[]
  /** Whether a site with this origin may exchange messages with this frame. If missing, no site may. */
  trustsParent?: (origin: string) => boolean | Promise<boolean>
  /** The names of the messages that the phone app accepts from a page on which merchants design the app. */
  allowedParentMessages?: readonly string[]
  /** The origin of the page around this frame, as soon as the frame trusts that page. */
  parentOrigin?: string
  /** The parameters of `pellmoraWidget.init`, like the site's key. */
  initParams?: InitParams
  /** Whether the merchant's page is the top window of its browser tab. */
  loadedOnMainWindow?: boolean
  /** The name of the widget that gets the calls of our custom elements: "App" gets `App_performAction`. */
  __currentWidgetName?: string
  /** The id of the store whose catalogue is a part of this merchant's page, and not in a frame. */
  __currentMerchantId?: string
}

export const pellmoraWidget = getOrCreateGlobal()

function getOrCreateGlobal() {
  const root = globalThis as { pellmoraWidget?: Partial<SdkGlobal>; pmw?: unknown }
  const existing = root.pellmoraWidget ?? {}
  root.pellmoraWidget = existing
  root.pmw = existing
  return Object.assign(existing, {
    hostName: existing.hostName ?? '',
    iframeContainer: existing.iframeContainer ?? '',
    iframes: existing.iframes ?? [],
    frameElements: existing.frameElements ?? [],
  })
}
