import type { Component } from 'preact'
import { reportReopening } from '../tools/reopenings'
import { sameContent } from '../tools/same-content'
import type { Params } from './route-pattern'
import type { ScreenDefinition, StateWithParams } from './state'

/** A screen on the page. It can be hidden after the shopper has left it, to show again as it was. */
export class Screen {
  readonly key = Math.random()
  /** The one of the `innerScreens` that isn't hidden. */
  shownInnerScreen?: Screen
  /**
   * The screens inside this screen. At most one shows, the others are hidden. Their order never changes,
   * because an element that moves in the document loses its scroll position.
   */
  innerScreens: Screen[] = []
  /** The component that draws the inner screens. */
  outlet?: Component
  /** False if another screen took this screen's place before the page was drawn: the shopper never saw it. */
  wasDrawn = false

  constructor(
    readonly definition: ScreenDefinition = {},
    public ownParams: Params = {},
    readonly outer?: Screen,
  ) {
    outer?.innerScreens.push(this)
  }

  get params(): Params {
    return { ...this.outer?.params, ...this.ownParams }
  }

  isIn(outer: Screen): boolean {
    return this === outer || (this.outer?.isIn(outer) ?? false)
  }
}

/** All screens on the page: the shown ones, and a limited number of hidden ones. */
export class Screens {
  readonly root = new Screen()
  /** The hidden screens, in the order in which they were hidden. */
  private hiddenScreens: Screen[] = []

  constructor(private readonly maxHidden: number) {}

  /**
   * Shows screens inside each other, like a store and its product. If the page still has a hidden screen
   * with the same parameters, that screen shows again. With `rebuild`, the innermost screen is always built
   * anew.
   */
  show(nestedStates: StateWithParams[], rebuild = false) {
    let outer = this.root
    for (const { state, params } of nestedStates) {
      const known = outer.innerScreens.find(
        screen => screen.definition === state && sameContent(screen.ownParams, params),
      )
      const isRebuilt = rebuild && state === nestedStates[nestedStates.length - 1]?.state
      if (known && isRebuilt) this.remove(known)
      const next = known && !isRebuilt ? known : new Screen(state, params, outer)
      this.replaceInnerScreen(outer, next)
      outer = next
    }
    this.replaceInnerScreen(outer, undefined)
  }

  /** Changes the parameters of the shown screens without building them again. */
  updateParams(nestedStates: StateWithParams[]) {
    let screen = this.root.shownInnerScreen
    for (const { params } of nestedStates) {
      if (screen) screen.ownParams = params
      screen = screen?.shownInnerScreen
    }
  }

  removeHidden() {
    for (const screen of [...this.hiddenScreens]) this.remove(screen)
  }

  /** Shows `next` inside `outer`, in place of the screen that shows there now. */
  private replaceInnerScreen(outer: Screen, next: Screen | undefined) {
    const previous = outer.shownInnerScreen
    if (previous === next) return
    outer.shownInnerScreen = next
    if (next && this.hiddenScreens.includes(next)) reportReopening()
    this.hiddenScreens = this.hiddenScreens.filter(screen => screen !== next)
    if (previous) this.hide(previous)
  }

  private hide(screen: Screen) {
    this.hiddenScreens.push(screen)
    // Screens that the shopper never saw, or with `keepWhenLeft: false`, don't stay on the page. This finds the
    // outermost of them, and removes it with all screens inside it.
    let unwanted: Screen | undefined = screen
    while (unwanted?.wasDrawn && unwanted.definition.keepWhenLeft !== false)
      unwanted = unwanted.shownInnerScreen
    if (unwanted) this.remove(unwanted)
    const [oldest] = this.hiddenScreens
    if (oldest && this.hiddenScreens.length > this.maxHidden) this.remove(oldest)
  }

  private remove(screen: Screen) {
    const { outer } = screen
    if (!outer) return
    outer.innerScreens = outer.innerScreens.filter(other => other !== screen)
    if (outer.shownInnerScreen === screen) outer.shownInnerScreen = undefined
    this.hiddenScreens = this.hiddenScreens.filter(other => !other.isIn(screen))
    // If the removed screen was inside a hidden one, the hidden one must be drawn without it. The usual
    // redraw of the page leaves out hidden screens.
    if (this.hiddenScreens.some(hidden => outer.isIn(hidden))) outer.outlet?.forceUpdate()
  }
}
