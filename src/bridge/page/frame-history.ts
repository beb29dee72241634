import { channel } from '../channel'
import type { LayerHistory } from '../outer-page/page-history'

/**
 * In one of our frames: tells the merchant's page how many layers are open here, and closes the top ones after a
 * step back. The frame adds no entries to the browser's history, because the merchant's page does that.
 */
export class FrameHistory implements LayerHistory {
  private layers: { close(): void; isClosing?: boolean }[] = []

  constructor() {
    // After two quick steps back, the second message comes before the first layer has closed. So each message
    // says how many layers stay open.
    channel().addListener('closeLayers', openCount => {
      for (const layer of this.layers.slice(Number(openCount)).reverse()) {
        if (!layer.isClosing) layer.close()
        layer.isClosing = true
      }
    })
    // The merchant's page stops restoring its scroll position when the shopper does something, but gets no event of
    // this frame.
    for (const type of ['pointerdown', 'wheel', 'keydown'])
      addEventListener(type, () => channel().post('shopperInput'), { capture: true, passive: true })
    // The frame's page may have loaded again, and has lost its layers.
    this.report()
  }

  addLayer(close: () => void): () => void {
    const layer = { close, isClosing: false }
    this.layers.push(layer)
    this.report()
    return () => {
      if (!this.layers.includes(layer)) return
      this.layers = this.layers.filter(other => other !== layer)
      this.report()
    }
  }

  private report() {
    channel().post('openLayers', this.layers.length)
  }
}
