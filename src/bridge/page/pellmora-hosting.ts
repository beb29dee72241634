/** Pages that we host ourselves for a merchant carry a mark in their head. */
export function isUnderPellmoraHosting(): boolean {
  return document.head?.querySelector('[property="PellmoraHosting"]') != null
}

export function isUnderSafePellmoraHosting(): boolean {
  return isUnderPellmoraHosting() && location.protocol === 'https:'
}
