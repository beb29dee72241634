/*
 * Mounts one page that shows the samples of the interface pieces one after another. The samples
 * take no props: each brings its own example data, and those that react to the user keep their
 * state in their own modules.
 */
import { mount } from '../../../src/view/redraw'
import { QuantityInputSample } from './gallery/bottles'
import { ChoiceSamples, StepperAndStarSamples, TabsSample } from './gallery/choices'
import { ColorSwitch } from './gallery/color-switch'
import { ButtonSamples, FieldSamples } from './gallery/fields'
import { IconSamples } from './gallery/icons'
import { MessageSamples } from './gallery/messages'
import { EndlessListSample, SliderAndAlertSamples } from './gallery/moving'
import { ScreenPartSamples } from './gallery/screens'
import { CartAtOtherStoresSample, StoreListSamples } from './gallery/stores'

// Takes a function instead of finished elements, so that the tree can be built again with the
// samples' current values.
mount(
  () => (
    <main class="gallery">
      <div class="gallery-head">
        <h1>Gallery</h1>
        <ColorSwitch />
      </div>
      <div class="gallery-pieces">
        <MessageSamples />
        <FieldSamples />
        <ButtonSamples />
        <ChoiceSamples />
        <StepperAndStarSamples />
        <TabsSample />
        <SliderAndAlertSamples />
        <QuantityInputSample />
        <ScreenPartSamples />
        <CartAtOtherStoresSample />
        <StoreListSamples />
        <IconSamples />
        <EndlessListSample />
      </div>
    </main>
  ),
  document.getElementById('gallery')!,
)
