/*
 * Places markers, polygons, text bubbles and a page's own content on a `StandInMap`. `setMap` in
 * the base class runs their life: it registers the overlay with the map, then calls `onAdd` to
 * insert the element and `draw` to position it. The map calls `draw` again whenever its zoom
 * changes. Pixel positions come from the map's `pixelInOverlayLayer`, so drawing requires that a
 * map is set.
 */
import type { LatLng } from '../../src/bridge/remote-functions'
import type { GoogleMarker } from '../../src/outside/maps/google-maps'
import type { PolygonOptions } from '../../src/outside/maps/map-view'
import { Listenable } from './listenable'
import type { StandInMap } from './map'
import { PIN_PICTURE_URL } from './pin'
import { Position } from './positions'
import type { Pixel } from './projection'

abstract class Overlay extends Listenable {
  protected map?: StandInMap

  setMap(map: StandInMap | null): void {
    // Leaves the old map first, so an overlay belongs to one map at most. `onRemove` runs while
    // `map` still holds the old one.
    if (this.map) {
      this.map.overlays.delete(this)
      this.onRemove()
    }
    this.map = map ?? undefined
    if (!map) return
    map.overlays.add(this)
    // `onAdd` must come before `draw`, since an overlay may create or insert there what `draw`
    // positions.
    this.onAdd()
    this.draw()
  }

  abstract onAdd(): void
  abstract draw(): void
  abstract onRemove(): void
}

/** Draws a page's own content on the map. The page overrides `onAdd`, `draw` and `onRemove`. */
export class StandInOverlay extends Overlay {
  onAdd(): void {}
  draw(): void {}
  onRemove(): void {}

  /**
   * Like `getProjection`, this works only while the overlay is on a map.
   */
  getPanes() {
    return { floatPane: this.map!.overlayLayer }
  }

  getProjection() {
    return {
      fromLatLngToDivPixel: (position: Position) =>
        this.map!.pixelInOverlayLayer(position.toJSON()),
    }
  }
}

interface MarkerOptions {
  position: LatLng
  title?: string
  zIndex?: number
  icon?: string | MarkerPicture | MarkerCircle
  /** Any number except 0 makes a new marker drop onto the map from above. */
  animation?: number
}
interface MarkerPicture {
  url: string
  scaledSize: Size
  anchor?: Pixel
}
interface MarkerCircle extends PolygonOptions {
  /** The maps service's number for the shape of a circle. */
  path: 0
  /** The radius in pixels. */
  scale: number
}

export class Size {
  constructor(
    readonly width: number,
    readonly height: number,
  ) {}
}

export class StandInMarker extends Overlay implements GoogleMarker {
  readonly element = document.createElement('button')

  constructor(private options: MarkerOptions) {
    super()
    this.element.type = 'button'
    this.element.style.cssText =
      'position: absolute; padding: 0; border: 0; background: none; cursor: pointer; line-height: 0'
    this.element.onclick = () => this.emit('click')
    this.element.ondblclick = () => this.emit('dblclick')
    // Renders the options given to the constructor. No map is set yet, so nothing is positioned.
    this.setOptions({})
  }

  get position(): LatLng {
    return Position.of(this.options.position).toJSON()
  }

  setOptions(options: Partial<MarkerOptions>): void {
    // Options that aren't passed keep their values, so a caller can change the icon alone.
    this.options = { ...this.options, ...options }
    const { title = '', zIndex = 0, icon } = this.options
    Object.assign(this.element, { title, ariaLabel: title || 'Marker' })
    this.element.style.zIndex = String(zIndex)
    this.element.innerHTML = markerHtml(icon)
    // Off the map there are no pixels to compute; `setMap` draws the marker later.
    if (this.map) this.draw()
  }

  onAdd(): void {
    this.map?.overlayLayer.append(this.element)
    if (!this.options.animation) return
    const fall = [{ translate: '0 -300px' }, { translate: '0 0' }]
    // Animates `translate`, which is separate from the `transform` that `draw` sets, so the fall
    // doesn't disturb the marker's alignment. Where elements have no `animate`, the marker just
    // appears.
    this.element.animate?.(fall, { duration: 350, easing: 'ease-in' })
  }

  draw(): void {
    const { x, y } = this.map!.pixelInOverlayLayer(this.position)
    const { icon } = this.options
    // Circles and pictures with an anchor have their middle at the position. Other icons stand on
    // it with the middle of their bottom edge, where the tip of the default pin is.
    const isCentered = typeof icon === 'object' && ('path' in icon || icon.anchor)
    const shift = isCentered ? 'translate(-50%, -50%)' : 'translate(-50%, -100%)'
    Object.assign(this.element.style, { left: `${x}px`, top: `${y}px`, transform: shift })
  }

  onRemove(): void {
    this.element.remove()
  }
}

function markerHtml(icon: MarkerOptions['icon'] = PIN_PICTURE_URL): string {
  if (typeof icon === 'string') return imageHtml(icon)
  if ('url' in icon) return imageHtml(icon.url, icon.scaledSize)
  const { scale, strokeWeight = 1 } = icon
  // Half of the stroke lies outside the radius on either side. A scale of 10 with a stroke of 2
  // needs 2 × 10 + 2 = 22 pixels.
  const size = 2 * scale + strokeWeight
  return `<svg width="${size}" height="${size}"><circle cx="${size / 2}" cy="${size / 2}" r="${scale}" ${paintAttributes(icon)}/></svg>`
}

function imageHtml(url: string, { width, height }: Partial<Size> = {}): string {
  // Going through an element lets `outerHTML` escape quotes in the URL.
  const element = Object.assign(document.createElement('img'), { src: url, alt: '' })
  // Without `max-width`, the page's style sheets could shrink the image.
  if (width) element.style.cssText = `width: ${width}px; height: ${height}px; max-width: none`
  return element.outerHTML
}

function paintAttributes({
  strokeColor,
  strokeOpacity,
  strokeWeight = 3,
  fillColor,
  fillOpacity,
}: PolygonOptions) {
  return `stroke="${strokeColor}" stroke-opacity="${strokeOpacity}" stroke-width="${strokeWeight}" fill="${fillColor}" fill-opacity="${fillOpacity}"`
}

export class StandInPolygon extends Overlay {
  private readonly element = document.createElement('div')

  constructor(private readonly options: PolygonOptions & { paths: LatLng[] }) {
    super()
    // Without `pointer-events: none`, the area would take clicks and drags from the map below it.
    this.element.style.cssText = 'position: absolute; top: 0; left: 0; pointer-events: none'
  }

  onAdd(): void {
    // Goes to the front of the layer's children, so that markers are painted above the area.
    this.map?.overlayLayer.prepend(this.element)
  }

  draw(): void {
    const points = this.options.paths.map(point => {
      const { x, y } = this.map!.pixelInOverlayLayer(point)
      return `${x},${y}`
    })
    // The corners are pixels in the whole layer and may be negative. The picture therefore stays
    // at the layer's origin, and its overflow shows the shape.
    this.element.innerHTML = `<svg width="1" height="1" style="overflow: visible"><polygon points="${points.join(' ')}" ${paintAttributes(this.options)}/></svg>`
  }

  onRemove(): void {
    this.element.remove()
  }
}

/** A bubble with text above a marker. */
export class StandInInfoWindow extends Overlay {
  private readonly element = document.createElement('div')
  private marker?: StandInMarker

  constructor({ content }: { content: HTMLElement }) {
    super()
    this.element.style.cssText =
      'position: absolute; z-index: 2000000; transform: translate(-50%, -100%); padding: 12px 36px 12px 14px; border-radius: 8px; background: #fff; color: #222; box-shadow: 0 2px 8px #0005; cursor: auto; width: max-content; max-width: 260px'
    const close = document.createElement('button')
    Object.assign(close, { type: 'button', ariaLabel: 'Close', textContent: '×' })
    close.style.cssText =
      'position: absolute; top: 4px; right: 4px; width: 28px; height: 28px; border: 0; background: none; color: #555; font: 20px/1 sans-serif'
    close.onclick = () => this.close()
    this.element.append(content, close)
  }

  open(map: StandInMap, marker: StandInMarker): void {
    // The marker must be set first, because `setMap` draws at once and `draw` reads the marker's
    // position.
    this.marker = marker
    this.setMap(map)
  }

  close(): void {
    // On a bubble that is already closed this changes nothing.
    this.setMap(null)
  }

  onAdd(): void {
    this.map?.overlayLayer.append(this.element)
  }

  draw(): void {
    const { x, y } = this.map!.pixelInOverlayLayer(this.marker!.position)
    // The height is known only once the marker is laid out on the page. With a marker 36 pixels
    // high at `y` 300, `top` is 258. The bubble's `transform` lifts it by its own height, so its
    // lower edge ends there, 6 pixels above the marker.
    const height = this.marker?.element.offsetHeight ?? 0
    Object.assign(this.element.style, { left: `${x}px`, top: `${y - height - 6}px` })
  }

  onRemove(): void {
    this.element.remove()
  }
}
