declare global {
  /** Missing in older browsers, which allow the URL of every script. */
  var trustedTypes: {
    createPolicy<Rules>(name: string, rules: Rules): Rules
  }
}

/**
 * Allows the URL of a script of ours. On sites with the content policy "require-trusted-types-for", browsers refuse
 * every script whose URL no code has allowed. A site can also forbid us to allow any: then the script doesn't load.
 */
export function trustedScriptUrl(url: string): string {
  try {
    const policy = trustedTypes.createPolicy('pellmora', { createScriptURL: (own: string) => own })
    return policy.createScriptURL(url)
  } catch {
    return url
  }
}
