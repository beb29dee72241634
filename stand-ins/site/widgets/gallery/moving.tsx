/*
 * Renders three gallery sections of moving pieces: slides, a swipeable row with loading and error
 * states, and an endless list. The endless list draws on a scroller kept at module level, whose
 * simulated request waits 100 ms, announces a change and then either fails or answers with
 * numbered rows. Because the slide number, the failure flag and the scroller live outside the
 * components, they outlast each rendering.
 */
import { createPagedCall } from '../../../../src/client/paged-call'
import { Alert } from '../../../../src/pieces/alert'
import { ListEnd } from '../../../../src/pieces/list-end'
import { Skeleton } from '../../../../src/pieces/skeleton'
import { SkippableScroller } from '../../../../src/pieces/skippable-scroller'
import { Slides } from '../../../../src/pieces/slides'
import { SwipeRow } from '../../../../src/pieces/swipe-row'
import { announceChange } from '../../../../src/tools/changes'
import { SampleSection } from './sample-section'

const BOTTLES = Array.from({ length: 12 }, (_, index) => `Bottle ${index + 1}`)

/**
 * Stays undefined until a first interaction ends. String() makes that visible as the word
 * "undefined", where JSX would render nothing.
 */
let touchedSlide: number | undefined

export function SliderAndAlertSamples() {
  return (
    <>
      <SampleSection title="Slides">
        <Slides
          label="This week"
          advanceEveryMs={2000}
          onInteractionEnd={shown => {
            touchedSlide = shown
          }}
        >
          <img src="/gallery/shelves.svg" alt="Bottles on a shelf" />
          <div class="gallery-slide">
            <h3>Harvest week</h3>
            <a href="#harvest">See the wines</a>
          </div>
          <div class="gallery-slide tall">
            <h3>Six growers pour</h3>
            <a href="#tasting">Come along</a>
          </div>
        </Slides>
        <p class="pm-note">
          Last touched: <output>{String(touchedSlide)}</output>
        </p>
      </SampleSection>
      <SampleSection title="A row that goes on" wide>
        <SwipeRow>
          {BOTTLES.map(bottle => (
            <a class="gallery-tile" href={`#${bottle}`}>
              {bottle}
            </a>
          ))}
        </SwipeRow>
      </SampleSection>
      <SampleSection title="Waiting, and something wrong">
        <div class="gallery-tiles">
          {[1, 2].map(() => (
            <Skeleton picture lines={['40%', '85%']} />
          ))}
        </div>
        <Alert>Your card was declined. Try another one.</Alert>
      </SampleSection>
    </>
  )
}

/** Only the first request for the list's third page fails, to show the error and the next try. */
let hasLastRequestFailed = false
const bottleList = new SkippableScroller(
  createPagedCall<string[]>({}, async params => {
    const skip = Number(params.skip)
    await new Promise(answer => setTimeout(answer, 100))
    // Queued before the possible throw, so that a failed request is announced too. The timer fires
    // in a later task, after this function has returned or thrown.
    setTimeout(announceChange)
    // With skip 40 the flag flips: the first request sets it to true and throws, the retry sets it
    // to false and answers. Any other skip resets it to false.
    hasLastRequestFailed = skip === 40 && !hasLastRequestFailed
    if (hasLastRequestFailed) throw new Error('Offline')
    // Rows are numbered across pages: skip 20 gives "21" to "40". Skip 60 gives just five, "61" to
    // "65", as a short last page.
    const data = Array.from({ length: skip === 60 ? 5 : 20 }, (_, index) => `${skip + index + 1}`)
    return { result: 0, data }
  }),
)

export function EndlessListSample() {
  return (
    <SampleSection title="An endless list" wide>
      <div class="gallery-endless">
        <ul class="pm-list">
          {bottleList.getResults().map(bottle => (
            <li class="pm-item">Bottle {bottle}</li>
          ))}
        </ul>
        <ListEnd list={bottleList} />
      </div>
    </SampleSection>
  )
}
