import { mount } from '../../src/view/refresh'
import { HostedCard, TypedCard } from './outside/cards'
import { Faults } from './outside/faults'
import { Maps } from './outside/maps'

mount(
  () => (
    <div class="outside">
      <header>
        <h1>The outside world</h1>
        <p class="lead">
          Each part below is asked through the system’s own interfaces, and answered by a stand-in.
        </p>
        <Faults />
      </header>
      <Maps />
      <TypedCard />
      <HostedCard />
    </div>
  ),
  document.getElementById('outside')!,
)
