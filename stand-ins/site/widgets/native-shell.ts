import { standInShell } from '../../shell/shell'

/**
 * Gives a page of the widget host the shell of a phone. The page's address names the phone, as in
 * "/store_mobile/?native-shell=iOS".
 */
const platform = new URLSearchParams(location.search).get('native-shell') ?? 'Android'
const { shell, phone, calls } = standInShell(platform)
Object.assign(window, { nativeShell: shell, phone, shellCalls: calls })
