import { originOf } from '../tools/origin'
import { isMainWindow } from './page/main-window'

/*
 * Only listed sites may show our pages in a frame. For each of their host names the widget host has a small
 * file with the allowed origins: `/sites/shop.example.txt` contains `https://shop.example`. So a new site
 * changes no script, and a visitor loads only one line, however long the list is.
 */

/** What `mayEmbed` has answered for each origin. */
const answersByOrigin = new Map<string, Promise<boolean>>()

/** Whether a page of this origin may show our pages in a frame. The list is read once for each origin. */
export function mayEmbed(origin: string): Promise<boolean> {
  const answer = answersByOrigin.get(origin) ?? isListed(origin)
  answersByOrigin.set(origin, answer)
  return answer
}

/**
 * Starts `mayEmbed` for the likely parent page before its first message has come, so that the message doesn't
 * wait for the answer. The real origin is known only from the message itself.
 */
export function startParentCheck() {
  const origin = likelyParentOrigin()
  if (!isMainWindow() && origin) mayEmbed(origin)
}

/** The parent page's origin as the browser reports it. Undefined if the browser or the site hides it. */
export function likelyParentOrigin(): string | undefined {
  return originOf(location.ancestorOrigins?.[0] ?? document.referrer)
}

async function isListed(origin: string): Promise<boolean> {
  // A page of the frame's own origin has full access to the frame anyway.
  if (origin === location.origin) return true
  const address = `/sites/${encodeURIComponent(new URL(origin).hostname)}.txt`
  // The browser may have cached the file from before the site was added.
  for (const cache of ['default', 'reload'] as const) {
    const listed = await fetchText(address, cache)
    // Some hosts answer with a web page where a file is missing.
    if (listed.split(/\s+/).includes(origin)) return true
  }
  return false
}

async function fetchText(address: string, cache: RequestCache) {
  try {
    const answer = await fetch(address, { cache })
    return answer.ok ? await answer.text() : ''
  } catch {
    return ''
  }
}
