// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { pictureLoading } from './picture-loading'

const loadingPictures = () =>
  [...document.querySelectorAll('img[loading="eager"]')].map(picture => picture.getAttribute('alt'))

test('pictures out of view load three at a time, also after one that fails or never comes', async () => {
  vi.useFakeTimers()
  const addPictures = (...names: string[]) => {
    for (const name of names)
      document.body.insertAdjacentHTML(
        'beforeend',
        `<p class="pm-view"><img loading="${pictureLoading()}" alt="${name}" src="${name}.jpg"></p>`,
      )
  }
  const finish = async (name: string, event: string) => {
    document.querySelector(`[alt="${name}"]`)!.dispatchEvent(new Event(event))
    // Advancing by 0 ms lets pending promise callbacks run, so the loop that waited for this
    // picture can turn the next one eager.
    await vi.advanceTimersByTimeAsync(0)
  }
  // Outside `.pm-view`, so the loops must leave it lazy.
  document.body.innerHTML = '<img loading="lazy" alt="the merchant’s own" src="own.jpg">'
  addPictures('a', 'b', 'c', 'd', 'e', 'f')
  expect(loadingPictures()).toEqual([])
  await vi.advanceTimersByTimeAsync(3000)
  expect(loadingPictures()).toEqual(['a', 'b', 'c'])
  await finish('b', 'load')
  await finish('a', 'error')
  expect(loadingPictures()).toEqual(['a', 'b', 'c', 'd', 'e'])
  // No event comes for c, d and e, so their 10 seconds run out: one loop takes f, the other two
  // find nothing and end.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(loadingPictures()).toEqual(['a', 'b', 'c', 'd', 'e', 'f'])

  // f gets no event either: its timeout ends the last loop and resets `isLoading`, so adding g
  // starts a new delay.
  await vi.advanceTimersByTimeAsync(10_000)
  addPictures('g')
  await vi.advanceTimersByTimeAsync(3000)
  expect(loadingPictures()).toContain('g')
  vi.useRealTimers()
})
