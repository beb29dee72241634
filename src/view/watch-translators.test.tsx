// @vitest-environment jsdom
import { Component } from 'preact'
import { expect, test, vi } from 'vitest'
import { SeededRandom } from '../../stand-ins/seeded-random'
import { translatePage } from '../../stand-ins/translator'
import { mount, redraw } from './redraw'

/**
 * The loop makes changes 1 to 79, and the last one follows once the original is back. Each number
 * also serves as the id of an added line, so none repeats the 0 of the first line.
 */
const CHANGES = 80

interface Line {
  id: number
  name: string
  quantity: number
  note?: string
  isBold?: boolean
}

/**
 * The fragment puts its texts straight into the list item, beside those of other components. A
 * quantity of 2 gives "2 of all ", while 0 gives "0 of " without the element.
 */
const Quantity = ({ line }: { line: Line }) => (
  <>
    {line.quantity} of {line.quantity > 1 && <i>all </i>}
  </>
)

/** Draws itself again, like a view that changes when its picture has loaded. */
class Note extends Component<{ line: Line }> {
  render() {
    return this.props.line.note
  }
}

test.each([{ usesElements: true }, { usesElements: false }])(
  'a translated page shows all changes, and nothing else: %o',
  async ({ usesElements }) => {
    const random = new SeededRandom(7)
    let title: string | undefined = 'Cart'
    let lines: Line[] = [{ id: 0, name: 'Rioja', quantity: 1 }]
    const change = (id: number) => {
      const line = random.pick(...lines)
      const name = random.pick('Rioja', 'Barolo', 'Cava')
      random.pick(
        () => lines.push({ id, name, quantity: 1 }),
        () => lines.sort(() => random.pick(-1, 1)),
        () => {
          // One line has to stay, because the next change picks from the list.
          if (lines.length > 1) lines = lines.filter(other => other !== line)
        },
        () => {
          title = random.pick(undefined, 'Cart', 'Order')
        },
        () => Object.assign(line, { name, isBold: random.pick(true, false) }),
        () => Object.assign(line, { quantity: random.pick(0, 1, 2) }),
        () => Object.assign(line, { note: random.pick(undefined, '', 'Gift', 'Cold') }),
      )()
      redraw()
      // Mutation observers report before the next frame, so each change is seen on its own.
      return new Promise(requestAnimationFrame)
    }
    const Page = () => (
      <main>
        {title}: {lines.length}
        <ul>
          {lines.map(line => (
            <li key={line.id}>
              {line.note && 'Note: '}
              <Note line={line} />
              <Quantity line={line} />
              {line.isBold ? <b>{line.name}</b> : line.name}
            </li>
          ))}
        </ul>
        {lines.length > 2 && 'Many'}
      </main>
    )
    const logBug = vi.spyOn(console, 'error')
    const translated = document.body.appendChild(document.createElement('div'))
    // Stays outside the document and supplies the text to expect.
    const plain = document.createElement('div')
    const unmountAll = [mount(Page, translated), mount(Page, plain)]
    // The translation's zero-width spaces are dropped, which leaves text that can be compared with
    // the plain view.
    const shownText = () => translated.textContent!.replaceAll('\u200b', '')
    const showOriginal = translatePage({ usesElements })
    for (let i = 1; i < CHANGES; i++) {
      await change(i)
      // Without a wait, further changes arrive while earlier ones may still be in translation.
      if (random.pick(true, false))
        await vi.waitFor(() => expect(shownText()).toBe(plain.textContent))
    }
    // Guards against an idle translator, with which the comparisons above would pass too.
    expect(translated.textContent).toContain('\u200b')
    showOriginal()
    expect(translated.textContent).toBe(plain.textContent)
    // Views must also keep up after the translation has ended, this time without any waiting.
    await change(CHANGES)
    expect(translated.textContent).toBe(plain.textContent)
    expect(logBug).not.toHaveBeenCalled()
    for (const unmount of unmountAll) unmount()
    // A text that Preact had lost track of would remain here after unmounting.
    expect(document.body.textContent).toBe('')
  },
)
