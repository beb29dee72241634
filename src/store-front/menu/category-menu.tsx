import { Component } from 'preact'
import { succeeded } from '../../client/api-result'
import { orvix } from '../../client/orvix'
import type { HeaderCategoryRecord } from '../../client/records/container'
import { ChoiceLink } from '../../pieces/choice-link'
import { titleCase } from '../../tools/capitalize'
import { inBackground } from '../../tools/in-background'
import { LatestOnly } from '../../tools/latest-only'
import { storeUrlWithParams } from '../../tools/store-page-url'
import { DropDownList } from '../drop-down-list'
import { type MenuChoice, toMenuChoice } from './menu-choice'

interface CategoryMenuProps {
  merchantId?: string
  /** The URL of the page that the links open. Without it, they open this page. */
  storeUrl?: string
  onMenuItemClick(choice: MenuChoice): void
}

/** On wide pages, a category's list of kinds, like red wine, gets two columns if it is longer than this. */
const MAX_KINDS_IN_SINGLE_COLUMN = 9

/** Menu of the store's categories, like wine. A category opens a list of its kinds, like red. */
export class CategoryMenu extends Component<CategoryMenuProps> {
  /** Undefined until the categories have loaded. Until then, the page keeps the menu's place free. */
  private categories?: HeaderCategoryRecord[]
  private hasFailed = false
  private requestedStoreId?: string
  /** The category whose list of kinds is open. */
  private openedCategory?: HeaderCategoryRecord
  private readonly latestRequest = new LatestOnly()

  override componentWillMount() {
    inBackground(this.load())
  }

  override componentDidUpdate() {
    if (this.props.merchantId !== this.requestedStoreId) inBackground(this.load())
  }

  private async load() {
    const { merchantId } = this.props
    const isLatest = this.latestRequest.start()
    this.requestedStoreId = merchantId
    this.hasFailed = false
    if (!merchantId) return
    const answer = await orvix()
      .merchants.getHeaderContainer(merchantId)
      .catch(() => undefined)
    if (!isLatest()) return
    this.hasFailed = !succeeded(answer)
    // The category "explore" has all products. The home page has the button "Explore All" for that.
    this.categories = this.hasFailed
      ? undefined
      : (answer?.data ?? []).filter(({ title }) => title !== 'explore')
  }

  private readonly close = () => {
    this.openedCategory = undefined
  }

  /** Opens or closes the list of a category's kinds. A category without kinds is chosen at once. */
  private toggleOrChoose(category: HeaderCategoryRecord) {
    const wasOpen = category === this.openedCategory
    this.close()
    if (!category.basic_categories?.length) return this.choose(category)
    if (!wasOpen) this.openedCategory = category
  }

  /** Lists the products of a category, or of one of its kinds. */
  private choose(category: HeaderCategoryRecord, kind?: string) {
    this.close()
    this.props.onMenuItemClick(toMenuChoice(this.requestedStoreId!, category, kind))
  }

  render() {
    if (this.categories?.length === 0) return null
    return (
      <nav class="categories-browser" aria-label="Categories">
        <ul class="pm-swipe">
          {this.hasFailed && (
            <li role="alert">
              <button
                type="button"
                class="pm-clear-button"
                onClick={() => inBackground(this.load())}
              >
                The menu didn’t load. Try again
              </button>
            </li>
          )}
          {this.categories?.map((category, index) => {
            const isOpen = category === this.openedCategory
            const hasKinds = Boolean(category.basic_categories?.length)
            return (
              <li key={index} class={isOpen ? 'open' : ''}>
                <button
                  type="button"
                  aria-expanded={hasKinds ? isOpen : undefined}
                  onClick={() => this.toggleOrChoose(category)}
                >
                  <span>{titleCase(category.title)}</span>
                  {hasKinds && <i class="fa fa-chevron-down fa-small" />}
                </button>
                {isOpen && this.renderSubMenu(category)}
              </li>
            )
          })}
        </ul>
      </nav>
    )
  }

  private renderSubMenu(category: HeaderCategoryRecord) {
    const { basic_categories: kinds = [], title } = category
    return (
      <DropDownList
        class={`sub-menu ${kinds.length > MAX_KINDS_IN_SINGLE_COLUMN ? 'long' : ''}`}
        onClose={this.close}
      >
        <button type="button" class="whole" onClick={() => this.choose(category)}>
          {titleCase(title)}
        </button>
        {kinds.map(kind => (
          <ChoiceLink
            key={kind}
            href={this.getKindUrl(category, kind)}
            onChoose={() => this.choose(category, kind)}
          >
            {titleCase(kind)}
          </ChoiceLink>
        ))}
      </DropDownList>
    )
  }

  private getKindUrl({ views }: HeaderCategoryRecord, kind: string) {
    const category = views?.[0]
    if (!category) return undefined
    const params = { category, 'basic-category': kind }
    return storeUrlWithParams(this.props.storeUrl, params) ?? `?${new URLSearchParams(params)}`
  }
}
