import { originOf } from '../tools/origin'
import { isMainWindow } from './page/main-window'

const answers = new Map<string, Promise<boolean>>()

/**
 * Whether a page of this origin may show ours in a frame: asked once for each frame, however many
 * messages come.
 */
export function mayEmbed(origin: string): Promise<boolean> {
  const answer = answers.get(origin) ?? isListed(origin)
  answers.set(origin, answer)
  return answer
}

/**
 * Looks up the page that seems to be around this one, so that the answer is there when its first
 * message comes. Only a message tells for certain whose page it is.
 */
export function startParentCheck() {
  const origin = likelyParentOrigin()
  if (!isMainWindow() && origin) mayEmbed(origin)
}

/** Whose page the browser says to be around this one. */
export function likelyParentOrigin(): string | undefined {
  return originOf(location.ancestorOrigins?.[0] ?? document.referrer)
}

/**
 * Each host whose pages may show ours has a small file on the widget host, with their origins in it:
 * a site more is in no script, and ten thousand cost a visitor as little as one.
 */
async function isListed(origin: string): Promise<boolean> {
  // A page of our own host could reach into the frame anyway.
  if (origin === location.origin) return true
  const address = `/sites/${encodeURIComponent(new URL(origin).hostname)}.txt`
  // A browser may have kept the answer from before the site was listed.
  for (const cache of ['default', 'reload'] as const) {
    const listed = await textAt(address, cache)
    // A host may answer with a page of its own where there is no file.
    if (listed.split(/\s+/).includes(origin)) return true
  }
  return false
}

async function textAt(address: string, cache: RequestCache) {
  try {
    const answer = await fetch(address, { cache })
    return answer.ok ? await answer.text() : ''
  } catch {
    return ''
  }
}
