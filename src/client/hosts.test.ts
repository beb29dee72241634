/*
 * Checks how a page's URL chooses a backend host, how test switches are cut out of a URL, and
 * which chat socket goes with a host.
 */
import { expect, test } from 'vitest'
import { backendSettings } from '../tools/backend-settings'
import { findHostByTestSwitch, getChatSocketUrl, removeTestSwitches } from './hosts'

const { productionApiHost, stagingApiHost, localApiHost } = backendSettings

// Plain objects inherit the name `constructor`, so it must not count as a switch. A switch with a
// value, like "=1", chooses nothing either.
test.each([
  ['?pellmora-staging', stagingApiHost],
  ['?a=1&PELLMORA-Staging', stagingApiHost],
  ['?pellmora-staging&pellmora-local', localApiHost],
  ['?x#pellmora-local', localApiHost],
  ['https://shop.example/?pellmora-production#/wines', productionApiHost],
  ['?pellmora-staging=1', undefined],
  ['?constructor', undefined],
  ['', undefined],
])('the URL %j chooses %s', (url, host) => {
  expect(findHostByTestSwitch(url)).toBe(host)
})

// The URL is split at "&", "?" and "#", and the remaining parts are joined with "&", so
// "#/widget/5" becomes "&/widget/5". "page?" keeps its "?" because an empty part follows it.
test.each([
  ['page?a=1&pellmora-staging#/widget/5', 'page?a=1&/widget/5'],
  ['page?pellmora-latlng=40.7,-73.9&b=2', 'page?b=2'],
  ['page?Pellmora-Office', 'page'],
  ['page?', 'page?'],
  ['page', 'page'],
  ['pellmora-local', ''],
])('the URL %j without test switches is %j', (url, clean) => {
  expect(removeTestSwitches(url)).toBe(clean)
})

test('the chat’s socket belongs to the same backend as the host', () => {
  expect(getChatSocketUrl(productionApiHost)).toBe(backendSettings.productionSocket)
  expect(getChatSocketUrl('https://shop.example')).toBe(backendSettings.productionSocket)
  expect(getChatSocketUrl('https://staging.shop.example')).toBe(backendSettings.stagingSocket)
  expect(getChatSocketUrl(localApiHost)).toBe(backendSettings.localSocket)
})
