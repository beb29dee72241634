import { findSwitch } from '../tools/address-switch'
import { backendSettings } from '../tools/backend-settings'

/** Switches in a page's address that choose the backend, as in "page.html?pellmora-staging". */
const API_HOSTS = {
  'pellmora-production': backendSettings.productionApiHost,
  'pellmora-staging': backendSettings.stagingApiHost,
  'pellmora-local': backendSettings.localApiHost,
}

/** All our switches in a page's address: merchants know the same page without them. */
const INTERNAL_CALLS = [...Object.keys(API_HOSTS), 'pellmora-office', 'pellmora-latlng']

/** One of the three known hosts: `name` itself, the one that a switch in `name` chooses, or production. */
export function apiHost(name: string | null | undefined): string {
  const known = Object.values(API_HOSTS).find(host => host === name)
  return known ?? findChosenHost(name) ?? backendSettings.productionApiHost
}

/** The host that a switch in an address chooses; undefined without a switch. */
export function findChosenHost(text: string | null | undefined): string | undefined {
  return findSwitch(text ?? '', API_HOSTS)
}

/** Removes the switches and their values from an address. Its fragment becomes one more parameter. */
export function removeSwitches(address: string): string {
  const [base = '', ...query] = address
    .split(/[&?#]/)
    .filter(part => !INTERNAL_CALLS.some(word => part.toLowerCase().includes(word)))
  return query.length ? `${base}?${query.join('&')}` : base
}

/** The address of the chat's socket at the same backend as the host. */
export function getChatSocketUrl(host: string): string {
  if (!host.startsWith('https://')) return backendSettings.localSocket
  return host.includes('staging') ? backendSettings.stagingSocket : backendSettings.productionSocket
}
