import { channel } from '../channel'
import type { LayerHistory } from '../outer-page/page-history'

/**
 * In one of our frames: tells the merchant's page how many layers are open here, and closes the top one after a
 * step back. The frame adds no entries to the browser's history, because the merchant's page does that.
 */
export class FrameHistory implements LayerHistory {
  private layers: { close(): void }[] = []

  constructor() {
    channel().addListener('closeTopLayer', () => this.layers.at(-1)?.close())
  }

  addLayer(close: () => void): () => void {
    const layer = { close }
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
