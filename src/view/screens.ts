import type { Component } from 'preact'
import { sameContent } from '../tools/same-content'
import type { State, Step } from './declared-state'
import type { Params } from './route'

/** A state that lives on the page, shown or remembered, with the screens inside it. */
export class Screen {
  readonly key = Math.random()
  /** The shown screen inside this one. */
  shownInside?: Screen
  /** It and the remembered ones, in the order in which they came: none of them moves in the page. */
  innerScreens: Screen[] = []
  /** The component that draws them. */
  outlet?: Component
  /** Whether anybody has seen it: several changes may come between two frames. */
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

/** Which screens live: the shown ones, and as many of those left last as the page remembers. */
export class Screens {
  readonly root = new Screen()
  /** The remembered ones, longest left first. */
  private left: Screen[] = []

  constructor(private readonly remembers: number) {}

  /** Shows states inside each other. Those that are shown already, or remembered, go on as they are. */
  show(steps: Step[], anew = false) {
    let around = this.root
    for (const { state, params } of steps) {
      const known = around.innerScreens.find(
        screen => screen.state === state && sameContent(screen.ownParams, params),
      )
      const isAnew = anew && state === steps[steps.length - 1]?.state
      if (known && isAnew) this.forget(known)
      const next = known && !isAnew ? known : new Screen(state, params, around)
      this.change(around, next)
      around = next
    }
    this.change(around, undefined)
  }

  /** Gives the shown screens other parameters; they stay the same screens. */
  updateParams(steps: Step[]) {
    let screen = this.root.shownInside
    for (const { params } of steps) {
      if (screen) screen.ownParams = params
      screen = screen?.shownInside
    }
  }

  removeHidden() {
    for (const screen of [...this.left]) this.forget(screen)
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
    let passing: Screen | undefined = screen
    while (passing?.wasDrawn && passing.state.remembered !== false) passing = passing.shownInside
    if (passing) this.forget(passing)
    const [oldest] = this.left
    if (oldest && this.left.length > this.remembers) this.forget(oldest)
  }

  private forget(screen: Screen) {
    const { outer } = screen
    if (!outer) return
    outer.innerScreens = outer.innerScreens.filter(other => other !== screen)
    if (outer.shownInside === screen) outer.shownInside = undefined
    this.left = this.left.filter(other => !other.isIn(screen))
    // What is remembered is not drawn with the page: it has to be told what it no longer holds.
    if (this.left.some(hidden => outer.isIn(hidden))) outer.outlet?.forceUpdate()
  }
}
