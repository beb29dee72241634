/** A text, an element or a component that Preact has drawn. Preact's build has shortened the names. */
interface Drawn {
  /** Null for a text. */
  type: unknown
  /** For a text: the text itself. */
  props: unknown
  /** "Parent". */
  __?: Drawn
  /** "Children". */
  __k?: (Drawn | null)[]
  /** "DOM": the text or element on the page. For a component, the first one inside it. */
  __e: ChildNode
  /** "Component", with its "parent DOM", the element around it. */
  __c?: { __P: Element }
}

interface PreactHooks {
  /** "Commit": Preact calls this function after it has drawn a view, or a component with all that is inside. */
  __c(drawn: Drawn): void
}

/** What browsers put in place of a text, depending on the browser. */
const TRANSLATION = /^(#text|FONT)$/

/** For each element, the texts and elements inside it after the last drawing. */
const lastContents = new WeakMap<Node, unknown[]>()
let isListening = false

/**
 * Keeps the views of a translated page up to date. `records` are the changes that the browser has made.
 *
 * Browsers translate a page by replacing its texts with nodes of their own. Preact would go on to change the
 * old texts, which are no longer on the page: shoppers would see the address that they had chosen before, and
 * order to another one. So when the content of an element changes, all its texts are replaced with new ones,
 * which the browser then translates.
 */
export function updateTranslatedTexts(records: MutationRecord[], hooks: PreactHooks) {
  if (!isListening) {
    isListening = true
    const { __c: ignoreOwnChanges } = hooks
    hooks.__c = drawn => {
      let outer = drawn
      while (outer.__c && outer.__) outer = outer.__
      replaceOutdatedTexts(outer)
      ignoreOwnChanges(drawn)
    }
  }
  const views = new Set<Drawn>()
  for (const { target, removedNodes } of records) {
    // Some translators move our text into an element of theirs. Preact fails if it finds the text there, but not if the
    // text is gone from the page. So a copy takes the text's place.
    for (const node of removedNodes)
      if (node.nodeName === '#text' && node.parentNode !== target)
        (node as Text).replaceWith(node.cloneNode())
    let element: (Node & { __k?: Drawn }) | null = target
    while (element && !element.__k) element = element.parentNode
    if (element) views.add(element.__k!)
  }
  views.forEach(replaceOutdatedTexts)
}

/**
 * Replaces the texts of each element whose content has changed since the last call. The first call replaces all
 * texts, because the browser may have translated, or be translating, what they said earlier.
 */
function replaceOutdatedTexts(drawn: Drawn) {
  const children = childrenOf(drawn)
  const element = drawn.__c?.__P ?? drawn.__e
  const content = children.map(({ type, props, __e }) => (type ? __e : props))
  const last = lastContents.get(element) ?? []
  if (content.length !== last.length || content.some((part, i) => part !== last[i])) {
    lastContents.set(element, content)
    replaceTexts(element, children)
  }
  for (const child of children) if (child.type) replaceOutdatedTexts(child)
}

/** Returns the texts and elements directly inside an element, also those that components have drawn. */
function childrenOf(drawn: Drawn): Drawn[] {
  return (drawn.__k ?? []).flatMap(child => (child?.__c ? childrenOf(child) : (child ?? [])))
}

/**
 * Removes all translations from an element. Then puts its children back in Preact's order, each text as a
 * new one.
 */
function replaceTexts(element: Node, children: Drawn[]) {
  for (const node of [...element.childNodes]) if (TRANSLATION.test(node.nodeName)) node.remove()
  let next: ChildNode | null = null
  for (const child of children.reverse()) {
    const { type, props, __e: old } = child
    if (!type) {
      const text = new Text(String(props))
      // The components around the text also point to it, if it is the first node inside them.
      for (let holder: Drawn | undefined = child; holder?.__e === old; holder = holder.__)
        holder.__e = text
    }
    const node = child.__e
    if (!type || (next && !isBefore(node, next))) element.insertBefore(node, next)
    next = node
  }
}

function isBefore(node: Node, next: Node) {
  return Boolean(node.compareDocumentPosition(next) & Node.DOCUMENT_POSITION_FOLLOWING)
}
