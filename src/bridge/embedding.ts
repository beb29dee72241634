import { originOf } from '../tools/origin'
import { isMainWindow } from './page/main-window'

/*
 * Only listed sites may show our pages in a frame. Our server has a small file for each site:
 * `/sites/shop.example.txt` contains `https://shop.example`. So visitors needn't load the whole list.
 */

/** The answers of `mayEmbed`, by origin. */
const answersByOrigin = new Map<string, Promise<boolean>>()

/** Whether a site with this origin may show our pages in a frame. */
export function mayEmbed(origin: string): Promise<boolean> {
  const answer = answersByOrigin.get(origin) ?? isListed(origin)
  answersByOrigin.set(origin, answer)
  return answer
}

/**
 * Starts to check whether the site around this frame may show our pages. Without this early start, the first
 * message of that site would have to wait for the check.
 */
export function startEmbeddingCheck() {
  const origin = likelyParentOrigin()
  if (!isMainWindow() && origin) mayEmbed(origin)
}

/** The origin of the page around this frame, unless the browser or the site hides it. */
export function likelyParentOrigin(): string | undefined {
  return originOf(location.ancestorOrigins?.[0] ?? document.referrer)
}

async function isListed(origin: string): Promise<boolean> {
  // A page of our own origin can read and change the frame anyway.
  if (origin === location.origin) return true
  const address = `/sites/${encodeURIComponent(new URL(origin).hostname)}.txt`
  // The browser may have cached the file from before the site was added.
  for (const cache of ['default', 'reload'] as const) {
    const listed = await fetchText(address, cache)
    // For a missing file some servers send a web page. It may contain the origin, but not as a separate word.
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
