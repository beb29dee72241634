import type { InitParams } from '../client/client'

/**
 * The SDK's global variable, which merchants' code knows as `pellmoraWidget` or `pmw`.
 *
 * Two scripts with this code can run in one window: an inline store front loads its scripts into a page that
 * already has the loader. Each script has its own copy of every module. So state that both must share, like
 * the list of frames, is kept on this global.
 *
 * A module that adds a member declares it itself:
 *
 *     declare module './pellmora-widget' {
 *       interface PellmoraWidget {
 *         location?: LocationProvider
 *       }
 *     }
 */
export interface PellmoraWidget {
  /** The widget host's origin. Empty on pages of the widget host itself. */
  hostName: string
  /** Always empty. Older merchants' pages may read it. */
  iframeContainer: string
  /** The windows of all frames that this window has created, oldest first, removed ones included. */
  iframes: Window[]
  /** The elements of `iframes`, at the same indexes. An element that is moved gets a new window. */
  frameElements: HTMLIFrameElement[]
  /**
   * In a frame: whether to accept messages of a parent page with this origin. Without this function, a frame
   * accepts no message of its parent page.
   */
  trustsParent?: (origin: string) => boolean | Promise<boolean>
  /**
   * Only in the phone app, which sends all messages to itself, even in a frame: the names of the
   * messages that it accepts from a parent window.
   */
  allowedFromParent?: readonly string[]
  /** In a frame: the parent page's origin, known from the first message that was accepted. */
  parentOrigin?: string
  /** What the site has passed to `init`. Custom elements start when this is set. */
  initParams?: InitParams
  /** Whether the merchant's page is a top window. */
  loadedOnMainWindow?: boolean
  /** The widget to which the custom elements in this window belong. It handles their actions. */
  __currentWidgetName?: string
  /** The store whose store front stands in this window without a frame. */
  __currentMerchantId?: string
}

export const pellmoraWidget = getOrCreateGlobal()

function getOrCreateGlobal() {
  const root = globalThis as { pellmoraWidget?: Partial<PellmoraWidget>; pmw?: unknown }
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
