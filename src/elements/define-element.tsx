import { type ComponentType, createElement } from 'preact'
import type { LateView } from '../pieces/late-view'
import { deepCopy } from '../tools/same-content'
import { toKebabCase } from '../tools/to-kebab-case'
import { mount, refresh } from '../view/refresh'

/** Page builders take elements out and put them back: one that returns this soon was never gone. */
const GRACE = 10

/**
 * How a view becomes an element. Hosts set its inputs as properties, or as attributes in dash case;
 * its events are the view's props of those names, heard on the element itself.
 */
export interface ElementSpec<Props = object> {
  name: `pm-elements.${string}`
  view: ComponentType<Props>
  inputs: readonly (keyof Props & string)[]
  /** Inputs that are a record, which hosts may also give as its JSON text. */
  records?: readonly (keyof Props & string)[]
  /** What inputs are that nobody has set, for the view and for hosts that read them. */
  defaults?: Partial<Props>
  events?: readonly (keyof Props & string)[]
}

/** Lets the compiler compare an element's inputs and events with its view's props. */
export function elementSpec<Props>(spec: ElementSpec<Props>): ElementSpec {
  return spec as unknown as ElementSpec
}

/**
 * Defines a custom element, unless the page has one of that name. It draws into itself, in the
 * page's own document: hosts look up what is in it.
 *
 * A view reads its props where it acts, never from a copy: what a host writes counts at once, though
 * it shows with the next frame. What the shopper changes of an input, the view writes into its props:
 * the host reads it there, and can write what was before.
 */
export function defineElement(spec: ElementSpec) {
  const { name, view, inputs, records = [], events = [] } = spec
  if (customElements.get(name)) return
  const names: readonly string[] = inputs
  const isRecord = (input: string) => (records as readonly string[]).includes(input)
  const inputOf = new Map(names.map(input => [toKebabCase(input), input]))

  class PmElement extends HTMLElement {
    static readonly observedAttributes = [...inputOf.keys()]
    /** Its own: hosts also change what is in a list or record that they read. */
    private readonly defaults = deepCopy(spec.defaults ?? {}) as Values
    /** What hosts wrote, and what the shopper has changed of it. It outlives the view. */
    private readonly given: Values = { ...this.defaults }
    /** What the view has as its props. */
    private shown?: Values
    private unmount?: () => void
    private teardown?: ReturnType<typeof setTimeout>
    private readonly outputs = Object.fromEntries(
      events.map(event => [event, (detail: unknown) => this.tell(event, detail)]),
    )

    connectedCallback() {
      clearTimeout(this.teardown)
      this.takeOver()
      this.classList.add('pm-view')
      this.unmount ??= this.draw()
    }

    private draw() {
      // What a page shows until then, or what a page builder has copied along with the element.
      this.replaceChildren()
      return mount(() => {
        // One that comes late writes into these props as well, once it is there.
        const { arrived = view } = view as Partial<LateView<object>>
        const drawn = createElement(arrived, { ...(this.shown ?? this.given), ...this.outputs })
        this.shown = drawn.props
        return drawn
      }, this)
    }

    disconnectedCallback() {
      this.teardown = setTimeout(() => {
        for (const input of names) this.given[input] = this.shown?.[input]
        this.unmount?.()
        this.unmount = undefined
        this.shown = undefined
      }, GRACE)
    }

    attributeChangedCallback(attribute: string, _before: string | null, text: string | null) {
      this.write(inputOf.get(attribute)!, text)
    }

    read(input: string) {
      return (this.shown ?? this.given)[input]
    }

    write(input: string, given: unknown) {
      // Frameworks write null for what they don't have; defaults are for what is missing.
      const value = withoutGaps(isRecord(input) ? recordOf(given) : given) ?? this.defaults[input]
      if (Object.is(value, this.read(input))) return
      this.given[input] = value
      if (!this.shown) return
      this.shown[input] = value
      refresh()
    }

    /** Hosts may have written inputs before this script came; those hide the accessors below. */
    private takeOver() {
      for (const input of names) {
        if (!Object.hasOwn(this, input)) continue
        const { [input]: value } = this as unknown as Values
        delete (this as unknown as Values)[input]
        this.write(input, value)
      }
    }

    private tell(event: string, detail: unknown) {
      if (this.isConnected) this.dispatchEvent(new CustomEvent(event, { detail }))
    }
  }

  for (const input of names)
    Object.defineProperty(PmElement.prototype, input, {
      configurable: true,
      enumerable: true,
      get(this: PmElement) {
        return this.read(input)
      },
      set(this: PmElement, value: unknown) {
        this.write(input, value)
      },
    })
  customElements.define(name, PmElement)
}

type Values = Record<string, unknown>

/** One empty entry of a list would keep the whole view from being drawn. */
function withoutGaps(value: unknown): unknown {
  const hasGaps = Array.isArray(value) && value.some(entry => entry == null)
  return hasGaps ? value.filter(entry => entry != null) : value
}

function recordOf(given: unknown): unknown {
  if (typeof given !== 'string') return given
  try {
    return JSON.parse(given)
  } catch {
    return undefined
  }
}
