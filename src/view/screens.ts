import type { Component } from 'preact'
import { sameContent } from '../tools/same-content'
import type { State, Step } from './declared-state'
import type { Params } from './route'

/**
 * What a state shows on the page. A screen that the shopper has left can stay on the page, hidden, and
 * then appears again as it was.
 */
export class Screen {
  readonly key = Math.random()
  /** The shown screen inside this one. */
  shownInside?: Screen
  /**
   * The shown screen and the hidden ones, in the order in which they were made. That order stays, so
   * that no element moves on the page.
   */
  innerScreens: Screen[] = []
  /** The component that draws the inner screens. */
  outlet?: Component
  /** False if the state changed again before the next frame: then the shopper never saw this screen. */
  wasDrawn = false

  constructor(
    readonly state: State = {},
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
  /** The hidden screens; the one that was left first comes first. */
  private left: Screen[] = []

  constructor(private readonly limit: number) {}

  /**
   * Shows the states of `steps`, each inside the one before it. A state with the same parameters that
   * still has a screen gets that screen; `anew` builds the innermost one again.
   */
  show(steps: Step[], anew = false) {
    let around = this.root
    for (const { state, params } of steps) {
      const known = around.innerScreens.find(
        screen => screen.state === state && sameContent(screen.ownParams, params),
      )
      const isAnew = anew && state === steps[steps.length - 1]?.state
      if (known && isAnew) this.remove(known)
      const next = known && !isAnew ? known : new Screen(state, params, around)
      this.change(around, next)
      around = next
    }
    this.change(around, undefined)
  }

  /** Changes the parameters of the shown screens without building them again. */
  updateParams(steps: Step[]) {
    let screen = this.root.shownInside
    for (const { params } of steps) {
      if (screen) screen.ownParams = params
      screen = screen?.shownInside
    }
  }

  removeHidden() {
    for (const screen of [...this.left]) this.remove(screen)
  }

  private change(around: Screen, next: Screen | undefined) {
    const previous = around.shownInside
    if (previous === next) return
    around.shownInside = next
    this.left = this.left.filter(screen => screen !== next)
    if (previous) this.leave(previous)
  }

  private leave(screen: Screen) {
    this.left.push(screen)
    // Removes the outermost of these screens that must not stay, with all screens inside it.
    let unwanted: Screen | undefined = screen
    while (unwanted?.wasDrawn && unwanted.state.remembered !== false)
      unwanted = unwanted.shownInside
    if (unwanted) this.remove(unwanted)
    const [oldest] = this.left
    if (oldest && this.left.length > this.limit) this.remove(oldest)
  }

  private remove(screen: Screen) {
    const { outer } = screen
    if (!outer) return
    outer.innerScreens = outer.innerScreens.filter(other => other !== screen)
    if (outer.shownInside === screen) outer.shownInside = undefined
    this.left = this.left.filter(other => !other.isIn(screen))
    // A refresh doesn't draw hidden screens: without this the removed one would stay inside them.
    if (this.left.some(hidden => outer.isIn(hidden))) outer.outlet?.forceUpdate()
  }
}
