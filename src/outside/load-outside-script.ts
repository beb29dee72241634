import { askOutside } from './ask-outside'

interface OutsideScript {
  /** The element's id in the page, by which also another script of ours finds it. */
  id: string
  address: string
  /** Whether the window has what the script brings, whoever loaded it. */
  isLoaded(): boolean
  /** What a shopper is told when it does not come. */
  failure: string
}

const LOOK_EVERY = 50

/**
 * A script of somebody else's, once a window and only when something needs it. A merchant's page may
 * have it already, or be loading it: then that one is used. One that failed is taken away, so that
 * the next try loads it again.
 */
export async function loadOutsideScript({ id, address, isLoaded, failure }: OutsideScript) {
  if (isLoaded()) return
  const script = underWay(id, address) ?? append(id, address)
  let look: ReturnType<typeof setInterval> | undefined
  try {
    await askOutside<void>((resolve, reject) => {
      look = setInterval(() => isLoaded() && resolve(), LOOK_EVERY)
      script.addEventListener('error', () => reject(new Error(failure)))
    }, failure)
  } catch (error) {
    script.remove()
    throw error
  } finally {
    clearInterval(look)
  }
}

function underWay(id: string, address: string): HTMLScriptElement | undefined {
  const place = placeOf(address)
  return [...document.scripts].find(
    script => (script.id === id || placeOf(script.src) === place) && runs(script),
  )
}

/** Cookie notices hold scripts back by giving them another type. */
function runs({ type }: HTMLScriptElement) {
  return type === '' || type.includes('javascript')
}

/** Keys and options after the "?" make no other script of it. */
function placeOf(address: string) {
  return address.split('?')[0]
}

function append(id: string, src: string) {
  const script = Object.assign(document.createElement('script'), { id, src, async: true })
  document.head.append(script)
  return script
}
