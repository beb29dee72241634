import { Component, createContext } from 'preact'
import type { Screen } from './screens'
import type { States } from './states'

const Around = createContext<Screen | undefined>(undefined)

/** Where states show: the outermost ones with the page's `states`, the others inside a state's view. */
export class Outlet extends Component<{ states?: States }> {
  static override contextType = Around

  override render() {
    const around = this.props.states?.screens.root ?? (this.context as Screen | undefined)
    if (!around) return null
    around.outlet = this
    return around.innerScreens.map(screen => {
      const isLeft = screen !== around.shownInside
      return (
        <div key={screen.key} class="screen" hidden={isLeft} inert={isLeft}>
          <Content screen={screen} isLeft={isLeft} />
        </div>
      )
    })
  }
}

/** A left screen stays as it was drawn last. */
class Content extends Component<{ screen: Screen; isLeft: boolean }> {
  override shouldComponentUpdate({ isLeft }: { isLeft: boolean }) {
    return !isLeft
  }

  override render() {
    const { screen } = this.props
    screen.wasDrawn = true
    return (
      <Around.Provider value={screen}>
        {screen.state.view ? screen.state.view(screen.params) : <Outlet />}
      </Around.Provider>
    )
  }
}
