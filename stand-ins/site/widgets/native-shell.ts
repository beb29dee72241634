import { standInShell } from '../../shell/shell'

/**
 * Any page of the widget host runs in a phone's shell when its address says on which phone, as in
 * "/store_mobile/?native-shell=iOS".
 */
const platform = new URLSearchParams(location.search).get('native-shell') ?? 'Android'
const { shell, phone, calls } = standInShell(platform)
Object.assign(window, { nativeShell: shell, phone, shellCalls: calls })
