/*
 * Puts the fault switches and the demos of maps, cards and social sign-in on one page. The root is
 * a plain function without state; the demos keep their own, so any of them can be moved or left
 * out without touching the others.
 */
import { mount } from '../../src/view/redraw'
import { HostedCardForm, InPageCardForm } from './outside/cards'
import { FaultSwitches } from './outside/faults'
import { AddressSearchDemo } from './outside/maps'
import { SignIn } from './outside/sign-in'

mount(
  () => (
    <div class="outside">
      <header>
        <h1>The outside world</h1>
        <p class="lead">
          Each part below is asked through the system’s own interfaces, and answered by a stand-in.
        </p>
        <FaultSwitches />
      </header>
      <AddressSearchDemo />
      <InPageCardForm />
      <HostedCardForm />
      <SignIn />
      <section>
        <h2>The phone’s shell</h2>
        <p>
          It has <a href="http://127.0.0.1:3002/phone/?native-shell=iOS">a page of its own</a>.
        </p>
      </section>
    </div>
  ),
  document.getElementById('outside')!,
)
