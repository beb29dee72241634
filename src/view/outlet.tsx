import { Component, createContext } from 'preact'
import { LEFT_SCREEN_CLASS } from './redraw'
import type { Router } from './router'
import type { Screen } from './screens'

const OuterScreen = createContext<Screen | undefined>(undefined)

/**
 * Shows a screen inside another screen. A store's screen, for example, has an outlet for the store's
 * products. Only the outlet of the whole page gets the `router`.
 */
export class Outlet extends Component<{ router?: Router }> {
  static override contextType = OuterScreen

  override render() {
    const outer = this.props.router?.screens.root ?? (this.context as Screen | undefined)
    if (!outer) return null
    outer.outlet = this
    return outer.innerScreens.map(screen => {
      const isHidden = screen !== outer.shownInnerScreen
      return (
        <div
          key={screen.key}
          class={`screen ${isHidden ? LEFT_SCREEN_CLASS : ''}`}
          hidden={isHidden}
          inert={isHidden}
        >
          <ScreenContent screen={screen} isHidden={isHidden} />
        </div>
      )
    })
  }
}

/** Draws a screen's view. A hidden screen isn't drawn again until it shows. */
class ScreenContent extends Component<{ screen: Screen; isHidden: boolean }> {
  override shouldComponentUpdate({ isHidden }: { isHidden: boolean }) {
    return !isHidden
  }

  override render() {
    const { screen } = this.props
    screen.wasDrawn = true
    return (
      <OuterScreen.Provider value={screen}>
        {screen.definition.view ? screen.definition.view(screen.params) : <Outlet />}
      </OuterScreen.Provider>
    )
  }
}
