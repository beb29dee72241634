/**
 * Builds small standalone HTML pages for the shop's policies from a table of texts keyed by
 * document name; in each entry the first string is the title and every later one becomes a
 * paragraph.
 */
const documents: Record<string, [title: string, ...paragraphs: string[]]> = {
  terms_and_conditions: [
    'Terms and Conditions',
    'We sell alcohol to people of 21 years or more. Whoever receives an order shows a valid ID; without one we take the order back.',
    'Prices are in US dollars. An order is a contract once we have confirmed it.',
    'If a vintage has changed, we ask before we send the new one.',
  ],
  privacy_policy: [
    'Privacy Policy',
    'We keep your name, your addresses and your orders, because we could not deliver without them.',
    'Card numbers stay with our payment processor. We never see them.',
    'Write to us to read, correct or delete what we know about you.',
  ],
  return_and_refund_policy: [
    'Return and Refund Policy',
    'Corked, cracked or simply wrong: bring it back within 30 days, and we replace it or refund it.',
    'State law does not let us take back bottles that are fine.',
  ],
}

/**
 * Returns undefined for a name without an entry. Ampersands in the store name become entities, as
 * "Tarrow & Finch" needs, while titles and paragraphs are inserted as they stand and so have to be
 * written as HTML.
 */
export function legalDocument(name: string, storeName: string): string | undefined {
  const document = documents[name]
  if (!document) return undefined
  const [title, ...paragraphs] = document
  return `<!doctype html>
<html lang="en">
<head><meta charset="utf-8"><title>${title}</title></head>
<body>
<h1>${title}</h1>
<p><b>${storeName.replaceAll('&', '&amp;')}</b></p>
${paragraphs.map(paragraph => `<p>${paragraph}</p>`).join('\n')}
</body>
</html>`
}
