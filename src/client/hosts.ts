import { backendSettings } from '../tools/backend-settings'
import { findUrlSwitchValue } from '../tools/url-switch'

/** Test switches in a page's URL that choose the backend's host, as in "page.html?pellmora-staging". */
const API_HOSTS = {
  'pellmora-production': backendSettings.productionApiHost,
  'pellmora-staging': backendSettings.stagingApiHost,
  'pellmora-local': backendSettings.localApiHost,
}

/** The test switches that `removeTestSwitches` removes: those for hosts, and two for locations. */
const INTERNAL_CALLS = [...Object.keys(API_HOSTS), 'pellmora-office', 'pellmora-latlng']

/**
 * Returns one of our three hosts. `name` can be such a host, or a URL that chooses one, like
 * "page.html?pellmora-staging". For any other text, this returns the production host.
 */
export function toKnownHost(name: string | null | undefined): string {
  const known = Object.values(API_HOSTS).find(host => host === name)
  return known ?? findHostByTestSwitch(name) ?? backendSettings.productionApiHost
}

/** Returns the host that a URL chooses, as in "page.html?pellmora-staging". */
export function findHostByTestSwitch(text: string | null | undefined): string | undefined {
  return findUrlSwitchValue(text ?? '', API_HOSTS)
}

/**
 * Removes test switches like "pellmora-staging" from the URL of a merchant's page, and turns the part after
 * "#" into a parameter. The backend stores what it knows about a page under this form of its URL.
 */
export function removeTestSwitches(url: string): string {
  const [base = '', ...query] = url
    .split(/[&?#]/)
    .filter(part => !INTERNAL_CALLS.some(word => part.toLowerCase().includes(word)))
  return query.length ? `${base}?${query.join('&')}` : base
}

/** Returns the URL of the chat's socket that belongs to a backend's host. */
export function getChatSocketUrl(host: string): string {
  if (!host.startsWith('https://')) return backendSettings.localSocket
  return host.includes('staging') ? backendSettings.stagingSocket : backendSettings.productionSocket
}
