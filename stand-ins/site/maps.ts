/*
 * Runs `defineGoogleMaps`, then calls the global function that the script's own address names in
 * `callback`, if there is one.
 */
import { defineGoogleMaps } from '../maps/define-google-maps'

const { src } = document.currentScript as HTMLScriptElement
defineGoogleMaps()
const callbackName = new URL(src).searchParams.get('callback') as 'pellmoraWidgetInitMap' | null
if (callbackName && window.google?.maps) window[callbackName]?.()
