/** Whether we host this merchant's page ourselves. Such pages have a mark in their head. */
export function isUnderPellmoraHosting(): boolean {
  return document.head?.querySelector('[property="PellmoraHosting"]') != null
}

/** Whether we host this merchant's page, and it was loaded over https ("safe"). */
export function isUnderSafePellmoraHosting(): boolean {
  return isUnderPellmoraHosting() && location.protocol === 'https:'
}
