import { pellmoraWidget } from '../../src/bridge/pellmora-widget'
import { call, register } from '../../src/bridge/remote-function'
import { CartStore } from '../../src/models/cart-store'
import { mount } from '../../src/view/refresh'
import { Shelf } from './widgets/cart/shelf'

const PICKS = {
  '64b0c7d1e2f3a4b5c6d7e801': ['vellorotta-barbera', 'torrebruna-crianza', 'verenna-vermentino'],
}

window.pellmoraWidgetInit = () => {
  pellmoraWidget.init?.({ api_key: 'tarrow-finch' })
}

window.addEventListener('PM_pellmoraWidgetReady', () => {
  for (const name of ['wine_shelf', 'one_cart']) {
    const place = document.getElementById(name) as HTMLElement
    pellmoraWidget
      .Iframe?.(`${name}_frame`)
      .inject(place, `${pellmoraWidget.hostName}/${name}/`, true)
  }
  const cart = new CartStore('StoreFront')
  const shelf = document.getElementById('shelf') as HTMLElement
  mount(() => <Shelf cart={cart} picks={PICKS} remote={{ call, register }} />, shelf)
})
