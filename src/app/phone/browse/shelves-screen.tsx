import { Component } from 'preact'
import { dataOrThrow } from '../../../client/data-or-throw'
import { failureText } from '../../../client/failure-text'
import { orvix } from '../../../client/orvix'
import type { ContainerRecord } from '../../../client/records/container'
import type { SearchParams } from '../../../client/records/search'
import { currentStore } from '../current-store'
import { Shelves } from './shelves'

interface ShelvesScreenProps {
  /** The id of the shelves. The backend calls them a container. */
  containerId?: string
  /** Only products that match this search are on the shelves. */
  queryParams?: SearchParams
}

/** Shelves with the products that a store has arranged for a category or for a tab of the menu. */
export class ShelvesScreen extends Component<ShelvesScreenProps> {
  private content?: ContainerRecord
  private failure?: string
  private isLoading = false

  override componentWillMount() {
    void this.load()
  }

  private readonly load = async () => {
    const { containerId, queryParams } = this.props
    if (!containerId) return
    this.isLoading = true
    this.failure = undefined
    try {
      const { getAppContainer } = orvix().merchants
      const { id } = currentStore().merchant
      this.content = await dataOrThrow(getAppContainer(id, containerId, queryParams))
    } catch (failure) {
      this.failure = failureText(failure)
    }
    this.isLoading = false
  }

  render() {
    const { content, failure, isLoading } = this
    return (
      <div class="pm-content app-home">
        <Shelves {...{ content, failure, isLoading }} onRetry={this.load} />
      </div>
    )
  }
}
