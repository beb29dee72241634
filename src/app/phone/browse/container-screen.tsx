/*
 * Loads one container of the current store by its id and hands the result, the failure and the
 * loading state to `Shelves`, which draws them. The load runs once before the first render, and
 * again when the shopper retries. Each run reads the props anew.
 */
import { Component } from 'preact'
import { dataOrThrow } from '../../../client/data-or-throw'
import { failureText } from '../../../client/failure-text'
import { orvix } from '../../../client/orvix'
import type { ContainerRecord } from '../../../client/records/container'
import type { SearchParams } from '../../../client/records/search'
import { currentStore } from '../store-in-app'
import { Shelves } from './shelves'

interface ContainerScreenProps {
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

  /**
   * An arrow function, because `Shelves` gets it as `onRetry` and calls it without the component.
   */
  private readonly load = async () => {
    const { containerId, queryParams } = this.props
    // Without an id there is nothing to request, so the screen is neither loading nor failed.
    if (!containerId) return
    this.isComing = true
    this.failure = undefined
    try {
      const { getAppContainer } = orvix().merchants
      const { id } = currentStore().merchant
      this.container = await dataOrThrow(getAppContainer(id, containerId, queryParams))
    } catch (failure) {
      this.failure = failureText(failure)
    }
    // Placed after the `catch`, so that loading ends after a failure, too.
    this.isComing = false
  }

  render() {
    const { container, failure, isComing } = this
    return (
      <div class="pm-content app-home">
        <Shelves {...{ container, failure, isComing }} onRetry={this.load} />
      </div>
    )
  }
}
