/*
 * Shows a street map in an element and keeps its centre and zoom. Buttons, wheel, dragging and the
 * public methods change these through `move`, and `draw` then renders the picture anew. Overlays
 * have pixel positions relative to the centre at their last drawing: a move at the same zoom just
 * shifts their layer, and a new zoom redraws them. Every drawing restarts the timer for `idle`,
 * which tells listeners that the map has come to rest.
 */
import type { LatLng } from '../../src/bridge/remote-functions'
import type { CoveredSpace, GoogleMap } from '../../src/outside/maps/google-maps'
import type { MapOptions } from '../../src/outside/maps/map-view'
import { Listenable } from './listenable'
import { Bounds, Position } from './positions'
import { minus, type Pixel, pixelOf, plus, positionOf } from './projection'
import { drawStreetMap } from './street-map'

interface Drawable {
  draw(): void
}

const MIN_ZOOM = 3
const MAX_ZOOM = 20

/** A map that the shopper can drag, and zoom by buttons, wheel and double click. */
export class StandInMap extends Listenable implements GoogleMap {
  /** Contains the markers and all other overlays. A drag moves this element, and redraws none of them. */
  readonly overlayLayer = document.createElement('div')
  /**
   * Overlays add and remove themselves here in their `setMap`.
   */
  readonly overlays = new Set<Drawable>()
  private readonly dragArea = document.createElement('div')
  private readonly picture = document.createElement('div')
  private readonly buttons = document.createElement('div')
  private center: LatLng
  private zoom: number
  /** The map's centre when its overlays were last drawn. */
  private centerAtLastDrawing: LatLng
  private measuredSize?: Pixel
  private isDragged = false
  private idleTimer?: ReturnType<typeof setTimeout>

  constructor(
    private readonly element: HTMLElement,
    private readonly options: MapOptions,
  ) {
    super()
    this.center = Position.of(options.center).toJSON()
    this.zoom = options.zoom
    this.centerAtLastDrawing = this.center
    // The order matters: the later elements lie on top, so the drag area covers the picture, and
    // the buttons stay clickable above both.
    element.replaceChildren(this.picture, this.dragArea, this.buttons)
    Object.assign(element.style, { position: 'relative', overflow: 'hidden', userSelect: 'none' })
    // In a shadow root the page's style sheets don't change the picture.
    this.picture.attachShadow({ mode: 'open' })
    this.dragArea.style.cssText = 'position: absolute; inset: 0; cursor: grab'
    this.dragArea.append(this.overlayLayer)
    this.overlayLayer.style.cssText = 'position: absolute; top: 0; left: 0'
    this.buttons.style.cssText = 'position: absolute; right: 10px; bottom: 20px; display: grid'
    this.buttons.append(
      this.createZoomButton('Zoom in', '+', 1),
      this.createZoomButton('Zoom out', '−', -1),
    )
    this.addPointerListeners()
    this.buttons.hidden = !options.zoomControl
    // The inline `display: grid` would override the `hidden` attribute, so `display` must change
    // too.
    this.buttons.style.display = this.buttons.hidden ? 'none' : 'grid'
    // With `none` the map receives touch moves in all directions. With `pan-y` the browser keeps
    // vertical swipes for scrolling the page.
    this.dragArea.style.touchAction = options.gestureHandling === 'greedy' ? 'none' : 'pan-y'
    // The first drawing comes last, as it needs the shadow root and the options.
    this.draw(true)
  }

  getDiv(): HTMLElement {
    return this.element
  }

  getCenter(): Position {
    return Position.of(this.center)
  }

  getZoom(): number {
    return this.zoom
  }

  getBounds(): Bounds | undefined {
    const { x, y } = this.size
    // An element without a size, such as one that isn't displayed, has no visible area.
    if (!x || !y) return undefined
    // Two opposite corners are enough, because `extend` sorts out which is south and which is
    // west.
    return new Bounds().extend(this.positionAt({ x: 0, y: 0 })).extend(this.positionAt(this.size))
  }

  setZoom(zoom: number): void {
    this.move(this.center, zoom)
  }

  panTo(position: LatLng): void {
    this.move(position)
  }

  setCenter(position: LatLng): void {
    this.move(position)
  }

  panBy(x: number, y: number): void {
    this.move(this.positionAt(plus(this.middlePixel, { x, y })))
  }

  fitBounds(bounds: Bounds, { top = 0, right = 0, bottom = 0, left = 0 }: CoveredSpace = {}): void {
    const [a, b] = [bounds.getSouthWest().toJSON(), bounds.getNorthEast().toJSON()]
    // Leaves 40 pixels free on each side, besides the covered space. Pixel rows count southwards,
    // so the north-east corner has the smaller `y`, and `-y` is the height.
    const fits = (zoom: number) => {
      const { x, y } = minus(pixelOf(b, zoom), pixelOf(a, zoom))
      return x <= this.size.x - left - right - 80 && -y <= this.size.y - top - bottom - 80
    }
    let zoom = MAX_ZOOM
    // Starts at the closest zoom and steps back until the area fits. At `MIN_ZOOM` it stops even
    // if the area is still too large.
    while (zoom > MIN_ZOOM && !fits(zoom)) zoom--
    const middle = pixelOf({ lat: (a.lat + b.lat) / 2, lng: (a.lng + b.lng) / 2 }, zoom)
    // Moves the centre so that the area appears in the middle of the uncovered part. With 200
    // pixels covered on the left, the centre shifts 100 pixels west, and the area appears 100
    // pixels further right.
    const shift = { x: (right - left) / 2, y: (bottom - top) / 2 }
    this.move(positionOf(plus(middle, shift), zoom), zoom)
  }

  /**
   * Measures from the centre at the last drawing, not the current one, because the layer's own
   * shift in `draw` accounts for later moves.
   */
  pixelInOverlayLayer(position: LatLng): Pixel {
    const distance = minus(
      pixelOf(position, this.zoom),
      pixelOf(this.centerAtLastDrawing, this.zoom),
    )
    return plus(distance, this.middlePixel)
  }

  /** The element's size, measured once for each drawing. */
  private get size(): Pixel {
    // A changed size of the element takes effect at the next `draw`, which clears this value.
    this.measuredSize ??= { x: this.element.clientWidth, y: this.element.clientHeight }
    return this.measuredSize
  }

  private get middlePixel(): Pixel {
    return { x: this.size.x / 2, y: this.size.y / 2 }
  }

  private positionAt(pixel: Pixel): LatLng {
    const distance = minus(pixel, this.middlePixel)
    return positionOf(plus(pixelOf(this.center, this.zoom), distance), this.zoom)
  }

  private move(center: LatLng, zoom = this.zoom): void {
    const before = this.zoom
    this.center = center
    // The zoom is limited before it is compared, so a step beyond the limit doesn't redraw the
    // overlays.
    this.zoom = Math.min(Math.max(zoom, MIN_ZOOM), MAX_ZOOM)
    this.draw(this.zoom !== before)
  }

  private draw(redrawsOverlays: boolean): void {
    this.measuredSize = undefined
    const { x: width, y: height } = this.size
    const { center, zoom } = this
    this.picture.shadowRoot!.innerHTML = drawStreetMap({
      ...this.options,
      center,
      zoom,
      width,
      height,
    })
    if (redrawsOverlays) {
      // This must precede the loop, since the overlays compute their pixels from this centre.
      this.centerAtLastDrawing = center
      for (const overlay of this.overlays) overlay.draw()
    }
    // After a drag of 30 pixels to the right, the old centre lies 30 pixels right of the new one,
    // and the layer follows by that much. After a redraw the shift is zero.
    const { x, y } = minus(pixelOf(this.centerAtLastDrawing, zoom), pixelOf(center, zoom))
    this.overlayLayer.style.transform = `translate(${x}px, ${y}px)`
    this.scheduleIdleEvent()
  }

  /** Emits `idle` when the map hasn't moved for 30 ms, but not while the shopper drags it. */
  private scheduleIdleEvent(): void {
    // Quick successive moves, such as turns of the wheel, thus end in a single `idle`.
    clearTimeout(this.idleTimer)
    if (!this.isDragged) this.idleTimer = setTimeout(() => this.emit('idle'), 30)
  }

  private createZoomButton(label: string, sign: string, step: number): HTMLElement {
    const button = document.createElement('button')
    Object.assign(button, { type: 'button', ariaLabel: label, textContent: sign })
    button.style.cssText =
      'width: 40px; height: 40px; border: 1px solid #ddd; background: #fff; color: #555; font: 22px/1 sans-serif'
    button.onclick = () => this.setZoom(this.zoom + step)
    return button
  }

  private addPointerListeners(): void {
    const { dragArea } = this
    let dragged = 0
    dragArea.addEventListener('pointerdown', event => {
      dragged = 0
      // The map must not capture a pointer on a marker: the marker would get no click.
      if (event.target === dragArea) dragArea.setPointerCapture(event.pointerId)
      this.isDragged = event.target === dragArea
    })
    // The capture also ends when the pointer is released or cancelled, so this covers every end of
    // a drag. The timer starts here because it was held back during the drag.
    dragArea.addEventListener('lostpointercapture', () => {
      this.isDragged = false
      this.scheduleIdleEvent()
    })
    dragArea.addEventListener('pointermove', event => {
      // Without a capture the pointer merely hovers, or it was pressed on a marker.
      if (!dragArea.hasPointerCapture(event.pointerId)) return
      dragged += Math.abs(event.movementX) + Math.abs(event.movementY)
      this.panBy(-event.movementX, -event.movementY)
    })
    dragArea.addEventListener('click', event => {
      // Browsers send a click after a drag too. Movements add up, so 2 pixels there and 2 back
      // count as 4 and still pass as a click.
      if (event.target === dragArea && dragged < 5) this.emit('click')
    })
    dragArea.addEventListener('dblclick', event => {
      if (event.target === dragArea) this.setZoom(this.zoom + 1)
    })
    const zoomByWheel = (event: WheelEvent) => {
      const { gestureHandling, scrollwheel } = this.options
      // Returns before `preventDefault`, so that the page scrolls instead.
      if (scrollwheel === false || (gestureHandling === 'cooperative' && !event.ctrlKey)) return
      event.preventDefault()
      // One event changes the zoom by one level at most, whatever its distance. Scrolling down
      // zooms out.
      this.setZoom(this.zoom - Math.sign(event.deltaY))
    }
    // In a passive listener `preventDefault` would have no effect.
    dragArea.addEventListener('wheel', zoomByWheel, { passive: false })
  }
}
