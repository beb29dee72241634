/*
 * The browser's history of a merchant's page. A step back undoes what the shopper did last, and nothing else.
 * So each thing that the shopper opens gets a history entry of its own:
 *
 *     products  >  bottle  >  bottle, cart open  >  bottle, cart open, payment open
 *
 * There are two kinds of entries:
 *
 * - The entry of a *screen*, like a bottle. Widgets add these themselves, and their routes are in the entry.
 * - The entry of an *opened layer* over this screen: a panel, a pop-up, or a further screen inside a panel. It has
 *   the screen's URL and state, and `pm_layers` counts the layers that were open. If the shopper goes back to an
 *   entry that counts fewer layers, the top ones close. If layers stay open over a new screen, like a filter whose
 *   choice changes the list below, the screen's entry counts them, too.
 *
 * Layers in our frames belong to this history, too: a frame reports how many are open there, and closes the top
 * ones when this page asks for it. Frames add no history entries themselves.
 *
 * If the shopper closes a layer with its own button, the layer's entry stays, and the next layer uses it. When
 * the shopper goes back from an entry whose layer is closed already, nothing on the page would change, so this
 * code goes back once more.
 */

import '../../tools/late-scripts'
import { inBackground } from '../../tools/in-background'
import { channel } from '../channel'
import { addUrl, isOwnState, withFields } from '../page/kept-routes'
import { onStep } from '../page/on-step'
import { pellmoraWidget } from '../pellmora-widget'
import { followLinks } from './follow-links'
import { isCopiedEntry } from './hide-steps'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    /**
     * The browser's history, as far as our views take part in it. Missing in the phone app, which has a back button
     * of its own.
     */
    pageHistory?: LayerHistory & Partial<ScreenHistory>
  }
}

/** What `pageHistory` has on a merchant's page, and in our frames there. */
export interface LayerHistory {
  /**
   * Call this when a layer has opened. A step back then calls `close`. Returns a function to call when the layer
   * has closed, in whatever way.
   */
  addLayer(close: () => void, element?: Element): () => void
}

/** What `pageHistory` has only on the merchant's page itself: a frame can't scroll that page. */
interface ScreenHistory {
  /** Call this before a widget's new screen gets a history entry of its own. */
  saveScrollPosition(widget: Element): void
  /** Call this when a widget was added to the page, and after a step back or forward to another screen of it. */
  restoreScrollPosition(widget: Element): void
}

const loadScrollScript = () => import('./restore-scroll-position')

interface Layer {
  close(): void
  /** The layer's element or, for a layer inside a frame, the frame. */
  element?: Element
  /** Whether a step back has already called `close`. A view closes a moment later, and a frame later still. */
  isClosing?: boolean
}

/**
 * In ms. If a panel got its history entry less than this time ago, a step back may not be the shopper's, and doesn't
 * close the panel: a site's own menu can open our panel, close itself, and go back to remove its own entry.
 */
const SITE_STEP_TIMEOUT_MS = 500

export class PageHistory implements LayerHistory, ScreenHistory {
  /** All opened layers, the last one on top. */
  private layers: Layer[] = []
  /** The URL and the number of layers of the history entry at which the page is now. */
  private entry = readEntry()
  /** Where the page was before the last step. Some sites scroll to their top as soon as they learn of a step. */
  private scrollTop = scrollY
  /** When this code has last added an entry. */
  private entryAddedAt = 0
  /** Whether the shopper has caused the last step. Undefined in browsers that don't tell. */
  private isShoppersStep?: boolean
  /** Whether the last `popstate` comes from a link to a part of the page, like "#", and not from a step. */
  private followedLink = false
  /** The widget that has last shown another screen. */
  private lastWidget?: Element
  /** Whether this code has itself gone back once more, because the shopper's step had changed nothing. */
  private continuesShoppersStep = false

  constructor() {
    // This listener must be added before those of our widgets.
    onStep(() => this.followStep())
    addEventListener('scroll', () => {
      this.scrollTop = scrollY
    })
    globalThis.navigation?.addEventListener('navigate', event => {
      // If this script has loaded late, the site's router learns of a step first, and may write to the entry.
      const { navigationType: type, hashChange, userInitiated } = event
      if (type === 'replace' && !hashChange && !userInitiated) return
      this.followedLink = type !== 'traverse'
      // Other browsers have this event, too, but say of every step that a script has caused it.
      if (!this.followedLink && /Chrome\//.test(navigator.userAgent))
        this.isShoppersStep = userInitiated
    })
    followLinks(
      () => (this.lastWidget?.isConnected ? this.lastWidget : undefined),
      () => this.saveScrollPosition(this.lastWidget!),
    )
    channel().addListener('openLayers', (count, page) => this.updateLayersOfFrame(page, count))
    addEventListener('pagehide', () => {
      // After a sign-out, a restored page hides itself and loads again. A hidden widget has no position.
      if (this.lastWidget?.getClientRects().length) this.saveScrollPosition(this.lastWidget)
    })
  }

  addLayer(close: () => void, element?: Element): () => void {
    const layer: Layer = { close, element }
    // When a closed panel opens again, layers in its frame can still be open. The panel goes below them.
    const isInside = ({ element: other }: Layer) =>
      other !== element && element?.contains(other ?? null)
    const { layers } = this
    this.layers = [...layers.filter(other => !isInside(other)), layer, ...layers.filter(isInside)]
    // If the site's own script has added the current entry, it may be that of a menu that is just closing,
    // and that is about to go back by itself. So the layer's entry waits.
    const isSitesEntry = history.state && (isCopiedEntry() || !isOwnState(history.state))
    if (isSitesEntry && !isFrame(element)) setTimeout(() => this.addEntries(), SITE_STEP_TIMEOUT_MS)
    else this.addEntries()
    return () => this.removeLayers([layer])
  }

  /**
   * Keeps the distance between the widget's top and the window's top in the history entry. The page's own scroll
   * position wouldn't do: the site may have other content above the widget when the shopper comes back.
   */
  saveScrollPosition(widget: Element) {
    this.lastWidget = widget
    const pm_top = Math.round(widget.getBoundingClientRect().top)
    const state = withFields(history.state, { pm_top })
    if (state) history.replaceState(state, '')
    // Loads the script now, so that it is there for the step back.
    inBackground(loadScrollScript())
    queueMicrotask(() => this.updateLayerCount(true))
  }

  restoreScrollPosition(widget: Element) {
    this.lastWidget = widget
    const { pm_top } = Object(history.state)
    const restore = async () => (await loadScrollScript()).restoreScrollPosition(widget, pm_top)
    if (typeof pm_top === 'number') inBackground(restore())
  }

  /**
   * The layers that a step back can close. Those in a closed panel count as well if the panel was only replaced by
   * another one: a step back opens it again.
   */
  private get closableLayers() {
    return this.layers.filter(({ element, isClosing }) => {
      const closedPanel = element?.closest('#pellmora-container.closed')
      const canOpenAgain = this.layers.some(other => other.element === closedPanel)
      return !isClosing && element?.isConnected !== false && (!closedPanel || canOpenAgain)
    })
  }

  private removeLayers(closed: Layer[]) {
    this.layers = this.layers.filter(layer => !closed.includes(layer))
    this.updateLayerCount()
  }

  /** Adds a history entry for each layer that has none yet. */
  private addEntries() {
    this.entry = readEntry()
    while (this.entry.layerCount < this.closableLayers.length) {
      const pm_layers = { count: this.entry.layerCount + 1, href: location.href }
      const state = withFields(history.state, { pm_layers })
      // If a site's router keeps a list or a text as the entry's state, we can't add a field to it.
      if (!state) return
      addUrl(state, location.href)
      this.entryAddedAt = Date.now()
      this.entry = readEntry()
    }
  }

  /** Keeps the number of layers that are open over a screen up to date in the screen's history entry. */
  private updateLayerCount(isNewScreen = false) {
    const { href } = location
    const { pm_layers } = Object(history.state)
    const { length: count } = this.closableLayers
    const isCountRight = isNewScreen
      ? !count || pm_layers?.href === href
      : !pm_layers?.isOfScreen || pm_layers.count <= count
    const state =
      !isCountRight && withFields(history.state, { pm_layers: { count, href, isOfScreen: true } })
    if (!state) return
    history.replaceState(state, '')
    this.entry = readEntry()
  }

  private followStep() {
    const { entry: leftEntry, followedLink } = this
    const isShoppersStep = this.continuesShoppersStep || this.isShoppersStep
    this.continuesShoppersStep = false
    this.updateLayerCount()
    this.entry = readEntry()
    const { layerCount, href } = this.entry
    // This step closes no layer. Nor does it open one: after a step forward, closed layers stay closed.
    if (followedLink || layerCount >= leftEntry.layerCount) return this.addEntries()
    const layersToClose = this.closableLayers.slice(layerCount)
    const [lowest] = layersToClose
    // A script of the site has gone back to remove the site's own entry. But the layer's entry was above that one,
    // so only the layer's entry is gone. This goes back once more, and the layer stays open.
    if (lowest && isShoppersStep === false) return history.back()
    // A site's menu that closes goes back to an entry of the site, and never to one of ours.
    const mayBeSitesStep =
      isShoppersStep === undefined && !isFrame(lowest?.element) && !isOwnState(history.state)
    if (lowest && mayBeSitesStep && Date.now() - this.entryAddedAt < SITE_STEP_TIMEOUT_MS)
      return this.addEntries()
    for (const layer of layersToClose.reverse()) {
      layer.isClosing = true
      layer.close()
    }
    if (lowest && href === leftEntry.href) this.keepScrollPosition()
    if (lowest || href !== leftEntry.href) return
    this.continuesShoppersStep = true
    history.back()
    // If the tab has no earlier page, no step follows.
    setTimeout(() => {
      this.continuesShoppersStep = false
    }, SITE_STEP_TIMEOUT_MS)
  }

  /**
   * Keeps the page where the shopper has it. After a step back, the browser itself scrolls to where the page was when
   * the layer opened.
   */
  private keepScrollPosition() {
    const top = this.scrollTop
    requestAnimationFrame(() => scrollTo({ top, behavior: 'instant' }))
  }

  private updateLayersOfFrame(page: Window, count: unknown) {
    const frame = pellmoraWidget.frameElements.find(({ contentWindow }) => contentWindow === page)
    if (!frame) return
    const known = this.layers.filter(({ element }) => element === frame)
    this.removeLayers(known.slice(Number(count)))
    for (let index = known.length; index < Number(count); index++)
      this.addLayer(() => channel().post('closeLayers', index, frame), frame)
  }
}

function isFrame(element?: Element) {
  return element?.tagName === 'IFRAME'
}

function readEntry() {
  const { href } = location
  const { pm_layers } = Object(history.state)
  // A site's router may copy an entry's state into a new entry with another URL.
  return { href, layerCount: pm_layers?.href === href ? Number(pm_layers.count) : 0 }
}
