import type { InitParams } from '../client/client'

/**
 * The SDK's global variable, which merchants' code knows as `pellmoraWidget` or `pmw`. It isn't a widget
 * itself, but holds everything that our scripts in one window share, like the list of frames.
 *
 * Several of our scripts can run in one window. A merchant's page has the loader, and a store front that is a
 * part of this page, without a frame, loads further scripts. Each script has its own copy of every module, so
 * state in a module isn't shared.
 *
 * A module that adds a member declares it itself:
 *
 *     declare module './pellmora-widget' {
 *       interface SdkGlobal {
 *         location?: LocationProvider
 *       }
 *     }
 */
export interface SdkGlobal {
  /**
   * The origin of the widget host, the server from which all our pages and scripts come. Empty on pages of
   * that server itself.
   */
  hostName: string
  /** Always empty. Older merchants' pages may read it. */
  iframeContainer: string
  /** The windows of all frames that this window has created, oldest first, including removed frames. */
  iframes: Window[]
  /**
   * The elements of the frames, at the same indexes as their windows in `iframes`. When an element is moved
   * in the page, its frame gets a new window, which replaces the old window in `iframes`.
   */
  frameElements: HTMLIFrameElement[]
  /**
   * In a frame: whether to accept messages of a parent page with this origin. Without this function, a frame
   * accepts no message of its parent page.
   */
  trustsParent?: (origin: string) => boolean | Promise<boolean>
  /**
   * Only in the phone app: the names of the messages that the app accepts from a page that shows it in a
   * frame. The app itself sends no messages to that page.
   */
  allowedParentMessages?: readonly string[]
  /** In a frame: the parent page's origin, known from the first message that was accepted. */
  parentOrigin?: string
  /** What the site has passed to `init`. Custom elements start when this is set. */
  initParams?: InitParams
  /** Whether the merchant's page is a top window, and not in a frame itself. */
  loadedOnMainWindow?: boolean
  /** The widget to which the custom elements in this window belong. It handles their actions. */
  __currentWidgetName?: string
  /** The store whose store front stands in this window without a frame. */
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
