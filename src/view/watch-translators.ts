import { options } from 'preact'
import { inBackground } from '../tools/in-background'
import '../tools/late-scripts'

/** `__c`, which Preact's build has shortened from "commit", runs after each drawing. */
const hooks = options as unknown as { __c(drawn: unknown): void }

/** Reports changes in our views that Preact hasn't made. */
const observer =
  globalThis.MutationObserver &&
  new MutationObserver(records => {
    if (records.some(({ removedNodes: [node] }) => node?.nodeName === '#text'))
      inBackground(
        import('./update-translated-texts').then(late =>
          late.updateTranslatedTexts(records, hooks),
        ),
      )
  })
hooks.__c = () => observer?.takeRecords()

/** Notices when the browser translates a view, and from then on keeps the translated texts up to date. */
export function watchTranslators(view: Element) {
  observer?.observe(view, { childList: true, subtree: true })
}
