import { type ComponentType, createElement } from 'preact'
import type { LateView } from '../pieces/late-view'
import { deepCopy } from '../tools/same-content'
import { toKebabCase } from '../tools/to-kebab-case'
import { mount, refresh } from '../view/refresh'

/**
 * In ms: page builders remove elements and insert them again. An element that returns within this time was
 * only moved, and keeps its view.
 */
const REMOVAL_DELAY = 10

/**
 * How a view becomes a custom element. The host is the page that places the element. It sets the inputs as
 * properties or as attributes, like `wineColor` or `wine-color`. When the view calls a prop that is listed in
 * `events`, the element dispatches an event of that name.
 */
export interface ElementSpec<Props = object> {
  name: `pm-elements.${string}`
  view: ComponentType<Props>
  inputs: readonly (keyof Props & string)[]
  /** Inputs that hold an object, which hosts may also set as JSON text. */
  records?: readonly (keyof Props & string)[]
  /** The values of inputs that the host hasn't set. */
  defaults?: Partial<Props>
  events?: readonly (keyof Props & string)[]
}

/** Has the compiler check that all inputs and events are props of the view. */
export function elementSpec<Props>(spec: ElementSpec<Props>): ElementSpec {
  return spec as unknown as ElementSpec
}

/**
 * Defines a custom element, unless the page already has one of this name. It has no shadow root, because
 * hosts look up elements inside it.
 *
 * A view always reads `this.props`, never a copy: an input that the host sets is there at once, and on the
 * screen with the next frame. When the shopper changes an input, the view writes the new value into its
 * props. The host reads it from the element, and can set the old value again.
 */
export function defineElement(spec: ElementSpec) {
  const { name, view, inputs, records = [], events = [] } = spec
  if (customElements.get(name)) return
  const names: readonly string[] = inputs
  const isRecord = (input: string) => (records as readonly string[]).includes(input)
  const inputByAttribute = new Map(names.map(input => [toKebabCase(input), input]))

  class PmElement extends HTMLElement {
    static readonly observedAttributes = [...inputByAttribute.keys()]
    /** A copy for each element, because hosts also change the lists and objects that they read. */
    private readonly defaults = deepCopy(spec.defaults ?? {}) as Values
    /** The inputs as set by the host and changed by the shopper. They are kept when the view is removed. */
    private readonly values: Values = { ...this.defaults }
    /** The view's current props. */
    private viewProps?: Values
    private unmount?: () => void
    private removalTimer?: ReturnType<typeof setTimeout>
    private readonly eventProps = Object.fromEntries(
      events.map(event => [event, (detail: unknown) => this.dispatch(event, detail)]),
    )

    connectedCallback() {
      clearTimeout(this.removalTimer)
      this.adoptEarlyInputs()
      this.classList.add('pm-view')
      this.unmount ??= this.draw()
    }

    private draw() {
      // Removes the page's placeholder, or an old drawing that a page builder has copied with the element.
      this.replaceChildren()
      return mount(() => {
        // Draws a loaded late view itself, without its wrapper: the view writes changes into its own props.
        const { arrived = view } = view as Partial<LateView<object>>
        const drawn = createElement(arrived, {
          ...(this.viewProps ?? this.values),
          ...this.eventProps,
        })
        this.viewProps = drawn.props
        return drawn
      }, this)
    }

    disconnectedCallback() {
      this.removalTimer = setTimeout(() => {
        for (const input of names) this.values[input] = this.viewProps?.[input]
        this.unmount?.()
        this.unmount = undefined
        this.viewProps = undefined
      }, REMOVAL_DELAY)
    }

    attributeChangedCallback(attribute: string, _before: string | null, text: string | null) {
      this.write(inputByAttribute.get(attribute)!, text)
    }

    read(input: string) {
      return (this.viewProps ?? this.values)[input]
    }

    write(input: string, given: unknown) {
      // Frameworks set null for a missing value. It gets the default, like undefined.
      const value =
        withoutGaps(isRecord(input) ? parseRecord(given) : given) ?? this.defaults[input]
      if (Object.is(value, this.read(input))) return
      this.values[input] = value
      if (!this.viewProps) return
      this.viewProps[input] = value
      refresh()
    }

    /**
     * Reads inputs that the host has set before this script loaded. As own properties of the element, they
     * would hide the accessors that are defined below.
     */
    private adoptEarlyInputs() {
      for (const input of names) {
        if (!Object.hasOwn(this, input)) continue
        const { [input]: value } = this as unknown as Values
        delete (this as unknown as Values)[input]
        this.write(input, value)
      }
    }

    private dispatch(event: string, detail: unknown) {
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

/** Removes empty entries of a list, because a single one would keep the whole view from being drawn. */
function withoutGaps(value: unknown): unknown {
  const hasGaps = Array.isArray(value) && value.some(entry => entry == null)
  return hasGaps ? value.filter(entry => entry != null) : value
}

function parseRecord(given: unknown): unknown {
  if (typeof given !== 'string') return given
  try {
    return JSON.parse(given)
  } catch {
    return undefined
  }
}
