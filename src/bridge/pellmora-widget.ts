import type { InitParams } from '../client/client'

/**
 * The SDK's global of a window, which merchants' own code knows as `pellmoraWidget` or `pmw`.
 *
 * Two scripts that carry this code can meet in one window (an inline store front loads the header
 * script into a page that has the loader already). Each has modules of its own; what they must
 * share, so that nothing happens twice and no frame is forgotten, is kept here.
 *
 * A module that offers more on the global says so itself:
 *
 *     declare module './pellmora-widget' {
 *       interface PellmoraWidget {
 *         location?: LocationProvider
 *       }
 *     }
 */
export interface PellmoraWidget {
  /** The widget host's origin, on a merchant's page only: pages of the widget host have none. */
  hostName: string
  /** Always empty. Pages that were made before may read it. */
  iframeContainer: string
  /** The windows of the frames that this window made, oldest first. None is ever taken away. */
  iframes: Window[]
  /** Their elements, at the same places: one that is moved in the page gets another window. */
  frameElements: HTMLIFrameElement[]
  /** In a frame: which pages around it are heard. None, until the frame's own page says so. */
  trustsParent?: (origin: string) => boolean | Promise<boolean>
  /**
   * In the phone app, which is all windows in one and answers itself also in a frame: the only
   * messages that the page around it can send there.
   */
  heardFromOutside?: readonly string[]
  /** Known from the first message that was heard; a parent cannot change while its frame lives. */
  parentOrigin?: string
  /** How the site signed on. Custom elements take its presence as readiness. */
  initParams?: InitParams
  /** Whether the merchant's page is a top window. */
  loadedOnMainWindow?: boolean
  /** In whose name custom elements in this window act: the widget that placed them. */
  __currentWidgetName?: string
  /** Whose store front stands in this window without a frame. */
  __currentMerchantId?: string
}

export const pellmoraWidget = openGlobal()

function openGlobal() {
  const home = globalThis as { pellmoraWidget?: Partial<PellmoraWidget>; pmw?: unknown }
  const found = home.pellmoraWidget ?? {}
  home.pellmoraWidget = found
  home.pmw = found
  return Object.assign(found, {
    hostName: found.hostName ?? '',
    iframeContainer: found.iframeContainer ?? '',
    iframes: found.iframes ?? [],
    frameElements: found.frameElements ?? [],
  })
}
