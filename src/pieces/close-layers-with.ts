import { dismissAllLayers } from './layer'

/**
 * A merchant's router may take a part of ours out of the page, and show another page there. What that part
 * has over the page goes with it: nobody could use what is below.
 */
export function closeLayersWith(id: string) {
  const page = document
  const isThere = () => page.getElementById(id) !== null
  let wasThere = isThere()
  new MutationObserver(() => {
    const isGone = wasThere && !isThere()
    wasThere = isThere()
    if (isGone) dismissAllLayers()
  }).observe(page, { childList: true, subtree: true })
}
