import { channel } from '../channel'
import { onStep } from '../page/on-step'

let lastAct: 'step' | 'input' | undefined
let inputCount = 0

/**
 * What the shopper has done last on this page: gone back or forward in its history, or touched, scrolled or typed
 * anything. Undefined until the shopper has done something.
 */
export const findLastAct = () => lastAct

/** How often the shopper has touched, scrolled or typed anything on this page. */
export const countInputs = () => inputCount

const addInput = () => {
  lastAct = 'input'
  inputCount++
}
for (const type of ['pointerdown', 'wheel', 'keydown'])
  addEventListener(type, addInput, { capture: true, passive: true })
// What the shopper does in a frame can scroll this page, but sends no event here.
channel().addListener('shopperInput', addInput)
onStep(() => {
  lastAct = 'step'
})
