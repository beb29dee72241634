import { mount } from '../../../src/view/refresh'
import { QuantityInput } from './gallery/bottles'
import { Choices, EventTabs, StepperAndStars } from './gallery/choices'
import { ColorSwitch } from './gallery/color-switch'
import { Buttons, Fields } from './gallery/fields'
import { Icons } from './gallery/icons'
import { Messages } from './gallery/messages'
import { EndlessList, MovingPieces } from './gallery/moving'
import { PartsOfScreens } from './gallery/screens'
import { OtherStores, Stores } from './gallery/stores'

/** Shows all shared components and all kinds of messages, in the colours of two stores. */
mount(
  () => (
    <main class="gallery">
      <div class="gallery-head">
        <h1>Gallery</h1>
        <ColorSwitch />
      </div>
      <div class="gallery-pieces">
        <Messages />
        <Fields />
        <Buttons />
        <Choices />
        <StepperAndStars />
        <EventTabs />
        <MovingPieces />
        <QuantityInput />
        <PartsOfScreens />
        <OtherStores />
        <Stores />
        <Icons />
        <EndlessList />
      </div>
    </main>
  ),
  document.getElementById('gallery')!,
)
