import { installMaps } from '../maps/install'

const { src } = document.currentScript as HTMLScriptElement
installMaps()
const callback = new URL(src).searchParams.get('callback') as 'pellmoraWidgetInitMap' | null
if (callback && window.google?.maps) window[callback]?.()
