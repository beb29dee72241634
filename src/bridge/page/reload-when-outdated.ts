import { buildId } from '../../tools/build-id'

/**
 * Reloads this page when one of its scripts is missing and the host has a newer build of the page. Pages stay
 * open for weeks, but a host keeps the scripts of earlier builds only for days.
 *
 * Only our own pages call this: a merchant's page must never reload because of our updates.
 *
 * During an update, a host may serve the old and the new build in turns. So a tab leaves each build only once, and
 * never returns to it.
 */
export function reloadWhenOutdated() {
  const onError = async ({ target }: Event) => {
    if (!(target as Partial<HTMLScriptElement>).src?.includes(buildId)) return
    try {
      const leftBuilds = `${sessionStorage.pellmoraLeftBuilds ?? ''} `
      if (leftBuilds.includes(buildId)) return
      const page = await fetch(location.href, { cache: 'reload' })
      const [, newest = buildId] = /builds\/(\w+)/.exec(page.ok ? await page.text() : '') ?? []
      if ((leftBuilds + buildId).includes(newest)) return
      sessionStorage.pellmoraLeftBuilds = leftBuilds + buildId
      location.reload()
    } catch {
      // The page stays as it is. Either there is no connection, or the browser has no storage for this page: then it
      // could reload in a loop.
    }
  }
  // The error event of a script doesn't bubble, but the window can capture it.
  addEventListener('error', onError, true)
}
