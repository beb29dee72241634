import { createPagedCall } from '../../../../src/client/paged-call'
import { Alert } from '../../../../src/pieces/alert'
import { ListEnd } from '../../../../src/pieces/list-end'
import { Skeleton } from '../../../../src/pieces/skeleton'
import { SkippableScroller } from '../../../../src/pieces/skippable-scroller'
import { Slides } from '../../../../src/pieces/slides'
import { SwipeRow } from '../../../../src/pieces/swipe-row'
import { announceChange } from '../../../../src/tools/changes'
import { GallerySection } from './gallery-section'

const BOTTLES = Array.from({ length: 12 }, (_, index) => `Bottle ${index + 1}`)

/** The position of the slide that the shopper used last. */
let touchedSlide: number | undefined

export function SliderAndAlertSamples() {
  return (
    <>
      <GallerySection title="Slides">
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
      </GallerySection>
      <GallerySection title="A row that goes on" wide>
        <SwipeRow>
          {BOTTLES.map(bottle => (
            <a class="gallery-tile" href={`#${bottle}`}>
              {bottle}
            </a>
          ))}
        </SwipeRow>
      </GallerySection>
      <GallerySection title="Waiting, and something wrong">
        <div class="gallery-tiles">
          {[1, 2].map(() => (
            <Skeleton picture lines={['40%', '85%']} />
          ))}
        </div>
        <Alert>Your card was declined. Try another one.</Alert>
      </GallerySection>
    </>
  )
}

/** Whether the last request failed. To show an error, the first request for the third page fails. */
let hasFailed = false
const bottleList = new SkippableScroller(
  createPagedCall<string[]>({}, async params => {
    const skip = Number(params.skip)
    await new Promise(answer => setTimeout(answer, 100))
    setTimeout(announceChange)
    hasFailed = skip === 40 && !hasFailed
    if (hasFailed) throw new Error('Offline')
    const data = Array.from({ length: skip === 60 ? 5 : 20 }, (_, index) => `${skip + index + 1}`)
    return { result: 0, data }
  }),
)

export function EndlessListSample() {
  return (
    <GallerySection title="An endless list" wide>
      <div class="gallery-endless">
        <ul class="pm-list">
          {bottleList.getResults().map(bottle => (
            <li class="pm-item">Bottle {bottle}</li>
          ))}
        </ul>
        <ListEnd list={bottleList} />
      </div>
    </GallerySection>
  )
}
