import { defineGoogleMaps } from '../maps/define-google-maps'

const { src } = document.currentScript as HTMLScriptElement
defineGoogleMaps()
const callback = new URL(src).searchParams.get('callback') as 'pellmoraWidgetInitMap' | null
if (callback && window.google?.maps) window[callback]?.()
