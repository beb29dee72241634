const GAP = /[[,]\s*null\b/

/**
 * An answer of the backend without the empty entries that its lists may have: one alone would keep a
 * whole page from being drawn. How many there were is told in `gaps`.
 */
export function readAnswer(text: string): unknown {
  // They are rare, and to look at each value takes its time.
  if (!GAP.test(text)) return JSON.parse(text)
  let gaps = 0
  const answer = JSON.parse(text, (_, value) => {
    if (!Array.isArray(value)) return value
    const entries = value.filter(entry => entry !== null)
    gaps += value.length - entries.length
    return entries
  })
  return gaps && !Array.isArray(answer) ? { ...answer, gaps } : answer
}
