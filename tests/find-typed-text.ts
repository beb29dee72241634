import { createHash } from 'node:crypto'

/** Shorter parts also occur in other words, and by chance in random ids. */
const PART_LENGTH = 6

/**
 * Returns a function that looks for these texts in a report, and returns the part that it has found. It finds a text
 * also in other capitals, cut into parts, with other punctuation, encoded for a URL or as base64, and its SHA-256, by
 * which advertisers recognise shoppers.
 */
export function createTextFinder(texts: readonly string[]) {
  const parts = texts
    .map(lettersOf)
    .flatMap(text =>
      Array.from({ length: text.length - PART_LENGTH + 1 }, (_, start) =>
        text.slice(start, start + PART_LENGTH),
      ),
    )
  const hashes = texts.map(text => createHash('sha256').update(text.toLowerCase()).digest('hex'))
  return (report: string) => {
    const found = decode(report).map(lettersOf).join('\n')
    return [...parts, ...hashes].find(part => found.includes(part))
  }
}

const lettersOf = (text: string) => text.toLowerCase().replace(/[^a-z\d]/g, '')

/** The report without percent escapes, and all that its parts say if they are base64. */
function decode(report: string): string[] {
  let text = report
  // A URL within a URL is escaped twice.
  for (let times = 0; times < 3; times++)
    text = text.replace(/%([\da-f]{2})/gi, (_, code) =>
      String.fromCharCode(Number.parseInt(code, 16)),
    )
  const maybeBase64 = text.match(/[\w+/-]{8,}/g) ?? []
  // Base64 has groups of four characters. Where a group begins isn't known, if something else stands before it.
  const decoded = maybeBase64.flatMap(part =>
    [0, 1, 2, 3].map(start => Buffer.from(part.slice(start), 'base64').toString('latin1')),
  )
  return [text, ...decoded]
}
