/*
 * Gathers functions from many modules into one plain object, together with the color scheme that
 * the caller passes in. Most members are the imported functions themselves, so a call goes
 * straight to their module and shares its state. The few written here are thin wrappers around DOM
 * calls, promises and one backend call, and none uses `this`, so they also work when taken off the
 * object. `channel()` runs again on each call of `pageUtils`, while `color_scheme` stays the
 * caller's own object and not a copy.
 */
import { channel } from '../channel'
import { convertColorScheme } from '../colors/color-keys'
import type { ColorScheme } from '../colors/store-colors'
import { addUrlToHistory } from '../opened-item'
import {
  asRemoteFunction,
  call,
  defineForwarder,
  functions,
  RemoteFunction,
  registerMerchantFunction,
} from '../remote-function'
import { fetchAPI, fetchResources, fetchWebConfig, injectScripts } from '../resource-storage'
import { storageProvider } from '../storage-provider'
import { url_translation } from '../store-site-url'
import { generateUniqueId } from '../unique-id'
import {
  isFacebookBrowser,
  isGoogleBot,
  isInternetExplorerBrowser,
  isMicrosoftBrowser,
  isSafari,
  isTouchDevice,
} from './browser'
import { cookiesApproved, hasCookies, openCookieApproval } from './cookie-approval'
import { clearCookie, setCookie } from './cookies'
import {
  addGraphMetadata,
  addJsonMetadata,
  addMetaTag,
  addRawScript,
  addRawScriptP,
  addScript,
  addScriptP,
  addStyle,
  appendHead,
  appendToDocumentHead,
  buildURL,
  removeCanonicalTags,
  setPageDescription,
  setPageTitle,
} from './document-head'
import { errorLog, log, setLogger } from './log'
import { isMainWindow } from './main-window'
import {
  addQueryStringParam,
  getCurrentURL,
  getLocationHash,
  getQueryString,
  getQueryStringParam,
  getSearchParams,
  getUrlParams,
  getUrlParamsArray,
  hasQueryStringParam,
  isDebugMode,
  removeQueryStringParam,
  setLocationHash,
  setSearchParams,
} from './page-address'
import { createElement } from './page-element'
import { isUnderPellmoraHosting, isUnderSafePellmoraHosting } from './pellmora-hosting'
import { getTimePassed } from './time-passed'

/**
 * Creates `pellmoraWidget.utils`: functions for merchants' own code, which knows them by these names. Our own
 * code imports each function from its module.
 */
export function pageUtils(color_scheme: ColorScheme) {
  // The short entries take their public name from the import. Renaming an imported function would
  // thus rename it for merchants too, unless the old key is written out, as with `error_log`.
  return {
    setLogger,
    log,
    error_log: errorLog,
    getCurrentURL,
    getLocationHash,
    setLocationHash,
    getQueryString,
    getQueryStringParam,
    hasQueryStringParam,
    addQueryStringParam,
    removeQueryStringParam,
    getUrlParamsArray,
    getUrlParams,
    getSearchParams,
    setSearchParams,
    isDebugMode,
    buildURL,
    appendHead,
    appendToDocumentHead,
    addStyle,
    addScript,
    addScriptP,
    addRawScript,
    addRawScriptP,
    addJsonMetadata,
    addMetaTag,
    addGraphMetadata,
    removeCanonicalTags,
    setPageTitle,
    setPageDescription,
    isSafari,
    isFacebookBrowser,
    isInternetExplorerBrowser,
    isMicrosoftBrowser,
    isGoogleBot,
    isTouchDevice,
    isMainWindow,
    isUnderPellmoraHosting,
    isUnderSafePellmoraHosting,

    createElement,
    // `append` moves an element that is already in the page, and puts it after the parent's other
    // children. A frame moved this way loads again.
    replaceParent: (element: Element, parent: Element) => void parent.append(element),
    removeElementFromDOM: (element: Element) => element.remove(),
    // Returns the element, so calls can be nested. Adding a class twice changes nothing, but an
    // empty name or one with a space throws.
    addClass(element: Element, name: string) {
      element.classList.add(name)
      return element
    },
    removeClass(element: Element, name: string) {
      element.classList.remove(name)
      return element
    },
    hasClass: (element: Element, name: string) => element.classList.contains(name),
    // Unlike `addClass`, this returns nothing: `void` drops the boolean from `toggle`.
    toggleClass: (element: Element, name: string) => void element.classList.toggle(name),

    setCookie,
    clearCookie,
    openCookieApproval,
    hasCookies,
    cookiesApproved,
    /** Sets the name under which the backend records the next requests: "app://storefront.12". */
    setSDKClientOrigin: (origin: string) => call('SDK_setClientOrigin', origin),

    generateUniqueId,
    // If `value` is itself a promise, the log shows that promise, and the caller gets what it
    // resolves to.
    async asPromise<T>(value: T) {
      log('Returning fake resolve promise for:', value)
      return value
    },
    // In an async function, `throw` gives a rejected promise, so the caller needs `catch` or
    // `await`. A promise passed as `value` isn't awaited but becomes the reason itself.
    async asRejectPromise(value: unknown): Promise<never> {
      log('Returning fake reject promise for:', value)
      throw value
    },
    // Counts only own enumerable keys: null, {} and [] are empty, but { a: undefined } isn't. A
    // Map counts as empty even when it has entries.
    isObjectEmpty: (record?: object | null) => !record || !Object.keys(record).length,
    /** The current time, for `getTimePassed`. */
    getTimeSample: () => Date.now(),
    getTimePassed,

    convertColorScheme,
    color_scheme,
    url_translation,
    url_params_management: { addUrlToHistory },
    /** Sends messages between the merchant's page and our frames. */
    messages: channel(),
    remote_function: {
      call,
      register: registerMerchantFunction,
      asRemoteFunction,
      defineForwarder,
      functions,
      RemoteFunction,
    },
    storageProvider,
    /** Loads files and backend answers that all frames of the page share. */
    resource_storage: { fetchAPI, fetchWebConfig, injectScripts, fetchResources },
  }
}
