import { type ComponentType, createElement } from 'preact'
import type { LazyView } from '../pieces/lazy-view'
import { deepCopy, isRecord, sameContent } from '../tools/same-content'
import { toKebabCase } from '../tools/to-kebab-case'
import { mount, redrawElement } from '../view/redraw'

/**
 * In ms: page builders move an element by removing it and adding it again. Within this time, the element keeps
 * its view.
 */
const REMOVAL_DELAY_MS = 10

/**
 * How a view becomes a custom element. The page that contains the element sets the inputs as properties or as
 * attributes, like `wineColor` or `wine-color`. When the view calls a prop that is listed in `events`, the
 * element dispatches an event of that name.
 */
export interface ElementSpec<Props = object> {
  name: `pm-elements.${string}`
  view: ComponentType<Props>
  inputs: readonly (keyof Props & string)[]
  /** Inputs that are objects. Pages can also set them as JSON text. */
  jsonInputs?: readonly (keyof Props & string)[]
  /** The values of inputs that the page hasn't set. */
  defaults?: Partial<Props>
  events?: readonly (keyof Props & string)[]
}

/**
 * Returns `spec` as it is. Only the compiler needs this function: it checks that all inputs and events are
 * props of the view.
 */
export function checkedElementSpec<Props>(spec: ElementSpec<Props>): ElementSpec {
  return spec as unknown as ElementSpec
}

/**
 * Defines a custom element, unless the page already has one of this name. The element has no shadow root,
 * because merchants' scripts look for elements inside it.
 *
 * The page can set an input at any time, so views read `this.props` in each render and keep no copy. When the
 * shopper changes an input, like the chosen option, the view writes the new value into `this.props`. Otherwise
 * the page would read the old value from the element, and setting the old value again would have no effect.
 */
export function defineElement(spec: ElementSpec) {
  const { name, view, inputs, jsonInputs = [], events = [] } = spec
  if (customElements.get(name)) return
  const names: readonly string[] = inputs
  const isJsonInput = (input: string) => (jsonInputs as readonly string[]).includes(input)
  const inputByAttribute = new Map(names.map(input => [toKebabCase(input), input]))

  class PmElement extends HTMLElement {
    static readonly observedAttributes = [...inputByAttribute.keys()]
    /** Each element has its own copy, because pages may change a list that they have read from an element. */
    private readonly defaults = deepCopy(spec.defaults ?? {}) as InputValues
    /** Keeps the inputs while no view shows, for example after the page has removed the element. */
    private readonly savedInputs: InputValues = { ...this.defaults }
    /** The props of the view that shows now. The view writes the shopper's changes into them. */
    private viewProps?: InputValues
    private unmount?: () => void
    private removalTimer?: ReturnType<typeof setTimeout>
    private readonly eventProps = Object.fromEntries(
      events.map(event => [event, (detail: unknown) => this.dispatch(event, detail)]),
    )

    connectedCallback() {
      clearTimeout(this.removalTimer)
      this.takeOverEarlyInputs()
      this.classList.add('pm-view')
      this.unmount ??= this.draw()
    }

    private draw() {
      // Removes the page's placeholder, or old content that a page builder has copied with the element.
      this.replaceChildren()
      return mount(
        () => {
          // `lazyView` wraps a view in a component that loads the view's script. Once the script is there, this draws
          // the view itself: it writes the shopper's changes into its own props, which the wrapper would hide.
          const { loadedView = view } = view as Partial<LazyView<object>>
          const drawn = createElement(loadedView, {
            ...(this.viewProps ?? this.savedInputs),
            ...this.eventProps,
          })
          this.viewProps = drawn.props
          return drawn
        },
        this,
        true,
      )
    }

    disconnectedCallback() {
      this.removalTimer = setTimeout(() => {
        for (const input of names) this.savedInputs[input] = this.viewProps?.[input]
        this.unmount?.()
        this.unmount = undefined
        this.viewProps = undefined
      }, REMOVAL_DELAY_MS)
    }

    attributeChangedCallback(attribute: string, _before: string | null, text: string | null) {
      this.writeInput(inputByAttribute.get(attribute)!, text)
    }

    readInput(input: string) {
      return (this.viewProps ?? this.savedInputs)[input]
    }

    writeInput(input: string, given: unknown) {
      // Frameworks set null for a missing value. The input gets its default value, as for undefined.
      const value =
        withoutEmptyEntries(isJsonInput(input) ? parseJson(given) : given) ?? this.defaults[input]
      if (Object.is(value, this.readInput(input))) return
      this.savedInputs[input] = value
      if (!this.viewProps) return
      this.viewProps[input] = value
      redrawElement(this)
    }

    /**
     * Takes over the inputs that the page has set before this script loaded. They are the element's own
     * properties, and would hide the getters and setters that are defined below.
     */
    private takeOverEarlyInputs() {
      for (const input of names) {
        if (!Object.hasOwn(this, input)) continue
        const { [input]: value } = this as unknown as InputValues
        delete (this as unknown as InputValues)[input]
        this.writeInput(input, value)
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
        return this.readInput(input)
      },
      set(this: PmElement, value: unknown) {
        this.writeInput(input, value)
      },
    })
  customElements.define(name, PmElement)
}

type InputValues = Record<string, unknown>

/**
 * Removes empty entries from all lists in a value, because a view that meets an empty entry fails and shows
 * nothing. The page's own lists and records stay as they are: those around an empty entry are copied.
 * `outerValues` are the lists and records around the value: a record that contains itself would never end.
 */
function withoutEmptyEntries(value: unknown, outerValues: readonly unknown[] = []): unknown {
  const isList = Array.isArray(value)
  if (!(isList || isRecord(value)) || outerValues.includes(value)) return value
  const clean = (inner: unknown) => withoutEmptyEntries(inner, [...outerValues, value])
  const cleaned = isList
    ? value.filter(entry => entry != null).map(clean)
    : Object.fromEntries(Object.entries(value).map(([name, inner]) => [name, clean(inner)]))
  return sameContent(cleaned, value) ? value : cleaned
}

function parseJson(given: unknown): unknown {
  if (typeof given !== 'string') return given
  try {
    return JSON.parse(given)
  } catch {
    return undefined
  }
}
