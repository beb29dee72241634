/**
 * Imitates a browser that translates the page. Nothing is really translated: a "translation" is the same text after
 * a zero-width space, which Playwright ignores when it looks for texts.
 *
 * Like browsers, this replaces each text some time after the text has appeared or changed, and doesn't check whether
 * it has changed again meanwhile. Most browsers put an element in place of the text, and some another text.
 *
 *     await context.addInitScript(translatePage, { delayMs: 50 })
 *
 * Returns a function that ends the translation and shows the original texts.
 */
export function translatePage({ delayMs = 0, usesElements = true }): () => void {
  const originals = new Map<ChildNode, Text>()
  let isEnded = false

  const translateLater = (root: Node) => {
    const texts: Text[] = []
    const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
    for (let node: Node | null = root; node; node = walker.nextNode())
      if (node instanceof Text && isTranslatable(node)) texts.push(node)
    const translations = texts.map(text => [text, `\u200b${text.data}`] as const)
    if (!texts.length) return
    setTimeout(() => {
      for (const [text, translation] of translations) replace(text, translation)
    }, delayMs)
  }

  const isTranslatable = (text: Text) =>
    /[\p{L}\p{N}]/u.test(text.data) &&
    !originals.has(text) &&
    !text.parentElement?.closest('font, head, script, style, textarea, [translate=no]')

  const replace = (text: Text, translation: string) => {
    if (isEnded || !text.isConnected) return
    const replacement = usesElements ? document.createElement('font') : new Text(translation)
    if (replacement instanceof Element)
      replacement.appendChild(document.createElement('font')).textContent = translation
    originals.set(replacement, text)
    text.replaceWith(replacement)
  }

  const observer = new MutationObserver(records => {
    for (const { type, target, addedNodes } of records)
      for (const node of type === 'characterData' ? [target] : addedNodes) translateLater(node)
  })
  observer.observe(document, { childList: true, characterData: true, subtree: true })
  translateLater(document)

  return () => {
    isEnded = true
    observer.disconnect()
    for (const [translation, original] of originals) translation.replaceWith(original)
  }
}
