import { findSwitch } from '../tools/address-switch'
import { backendSettings } from '../tools/backend-settings'

/** Words in a page's address that choose the backend. */
const API_HOSTS = {
  'pellmora-production': backendSettings.productionApiHost,
  'pellmora-staging': backendSettings.stagingApiHost,
  'pellmora-local': backendSettings.localApiHost,
}

/** Words in a page's address that are meant for this system alone. */
const INTERNAL_CALLS = [...Object.keys(API_HOSTS), 'pellmora-office', 'pellmora-latlng']

/** One of the three: by its own name, or else by the switch in an address. */
export function apiHost(name: string | null | undefined): string {
  const known = Object.values(API_HOSTS).find(host => host === name)
  return known ?? hostBySwitch(name) ?? backendSettings.productionApiHost
}

export function hostBySwitch(text: string | null | undefined): string | undefined {
  return findSwitch(text ?? '', API_HOSTS)
}

/** The address without the internal switches and their values. A fragment becomes one more token. */
export function sanitizeUrl(address: string): string {
  const [base = '', ...query] = address
    .split(/[&?#]/)
    .filter(token => !INTERNAL_CALLS.some(word => token.toLowerCase().includes(word)))
  return query.length ? `${base}?${query.join('&')}` : base
}

export function socketOf(host: string): string {
  if (!host.startsWith('https://')) return backendSettings.localSocket
  return host.includes('staging') ? backendSettings.stagingSocket : backendSettings.productionSocket
}
