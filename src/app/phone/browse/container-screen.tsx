import { Component } from 'preact'
import { accepted } from '../../../client/accepted'
import { orvix } from '../../../client/orvix'
import type { ContainerRecord } from '../../../client/records/container'
import type { SearchParams } from '../../../client/records/search'
import { wordsFor } from '../../../client/words-for'
import { currentStore } from '../store-in-app'
import { Shelves } from './shelves'

interface ContainerScreenProps {
  /** What the header says. */
  title?: string
  containerId?: string
  queryParams?: SearchParams
}

/** One of the store's further pages, behind a category's picture or a tab of the menu. */
export class ContainerScreen extends Component<ContainerScreenProps> {
  private container?: ContainerRecord
  private failure?: string
  private isComing = false

  override componentWillMount() {
    void this.load()
  }

  private readonly load = async () => {
    const { title, containerId, queryParams } = this.props
    if (!containerId) return
    this.isComing = true
    this.failure = undefined
    try {
      const { getAppContainer } = orvix().merchants
      const { id } = currentStore().merchant
      const shelves = await accepted(getAppContainer(id, containerId, queryParams))
      this.container = shelves && untitled(shelves, title)
    } catch (failure) {
      this.failure = wordsFor(failure)
    }
    this.isComing = false
  }

  render() {
    const { container, failure, isComing } = this
    return (
      <div class="pm-content app-products">
        <Shelves {...{ container, failure, isComing }} onRetry={this.load} />
      </div>
    )
  }
}

/** Below a header that says it already, a shelf needs no title of the same words. */
function untitled(shelf: ContainerRecord, title?: string): ContainerRecord {
  const { params, containers } = shelf
  const [first, ...others] = containers ?? []
  if (params?.show_container_title && !params.actions?.length && params.title === title)
    return { ...shelf, params: { ...params, show_container_title: false } }
  return first ? { ...shelf, containers: [untitled(first, title), ...others] } : shelf
}
