/*
 * Draws the contents of the side menu: a button for the shopper's profile, a button to change the
 * store, and a row for each tab that the side menu service returns. The app's configuration
 * decides whether the first two appear. Nothing is kept here: the store, the shopper and the tabs
 * are read again at each drawing. Every button ends in `sideMenu().switchTab`, which also closes
 * the menu, so no row has to close it. At most one button is marked with `data-autofocus`: the
 * profile button or, without a profile, the first tab.
 */
import type { MenuTab } from '../../../client/records/app-config'
import { Skeleton } from '../../../pieces/skeleton'
import { customerService } from '../../../shopper/customer-service'
import { ProfilePicture } from '../../../shopper/profile/profile-picture'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'
import { sideMenu } from './side-menu'
import { getStoreCreditsText } from './store-credits-text'

/**
 * Only the tab named `checkout` gets the cart's count; the others get 0, which `Entry` draws as no
 * badge.
 */
export function SideMenuRows({ cartItemCount }: { cartItemCount: number }) {
  const { merchant } = currentStore()
  const hasProfile = appConfig().getConfigParam('profile')
  return (
    <nav class="app-menu pm-header-background" aria-label="Menu" tabIndex={-1}>
      {hasProfile && <Profile />}
      <div class="side-menu-container">
        {appConfig().getParam('storeIds') && (
          <button
            type="button"
            class="app-menu-store"
            aria-label="Change store"
            aria-labelledby="side-menu-store-name side-menu-change"
            onClick={() => sideMenu().switchTab('allStores')}
          >
            <span id="side-menu-store-name" class="pm-item-text">
              <small>Current store:</small> {merchant.name}
            </span>
            <i id="side-menu-change" class="fa fa-random" role="img" aria-label="Change store" />
          </button>
        )}
        {sideMenu()
          .getTabs()
          .map((tab, index) => (
            <Entry
              key={tab.name}
              tab={tab}
              count={tab.name === 'checkout' ? cartItemCount : 0}
              isFirst={index === 0 && !hasProfile}
            />
          ))}
      </div>
    </nav>
  )
}

/**
 * Has three forms, chosen by the sign-in status: placeholders while it is unknown, an invitation
 * for a guest, and otherwise the customer's picture, name and email. All three open the `profile`
 * tab.
 */
function Profile() {
  const shopper = customerService()
  // Without a customer, the empty object leaves the three fields undefined, where destructuring a
  // missing value would throw.
  const { name, email, image } = shopper.getCustomer() ?? {}
  const credit =
    appConfig().getConfigParam('missing_store_credit') &&
    getStoreCreditsText(shopper, currentStore().merchant)
  // `as const` keeps `type` as the literal 'button'; widened to a string, it wouldn't fit the
  // button's attribute type.
  const profileButton = { type: 'button', onClick: () => sideMenu().switchTab('profile') } as const
  const status = shopper.signInStatus()
  if (status === 'unknown')
    return (
      <button {...profileButton} class="app-menu-profile" data-autofocus aria-label="Profile">
        <span class="pm-face">
          <i class="fa fa-user" />
        </span>
        <Skeleton lines={['60%', '85%']} />
      </button>
    )
  // `aria-labelledby` takes precedence over `aria-label`, so a screen reader announces the visible
  // text.
  if (status === 'guest')
    return (
      <button
        {...profileButton}
        class="app-menu-profile"
        data-autofocus
        aria-label="sign-in-sign-up-button"
        aria-labelledby="side-menu-sign-in"
      >
        <span class="pm-face">
          <i class="fa fa-user" />
        </span>
        <strong id="side-menu-sign-in" class="pm-primary-color">
          Sign In / Sign Up
        </strong>
      </button>
    )
  return (
    <button {...profileButton} class="app-menu-profile" data-autofocus>
      <ProfilePicture customer={{ name, image }} />
      <span class="pm-item-text">
        <strong>{name}</strong>
        <small>{email}</small>
        {credit && <small translate={false}>Store credit: {credit}</small>}
      </span>
    </button>
  )
}

interface EntryProps {
  tab: MenuTab
  count: number
  isFirst: boolean
}

/**
 * With the name `checkout` and a count of 3, the label joins `app-menu-checkout-title` and
 * `app-menu-checkout-count`, so the number is read after the title. With 0 there is no count
 * element, and its id is left out. `isFirst || undefined` matters because Preact writes `false`
 * into a `data-` attribute as text instead of leaving the attribute out.
 */
function Entry({ tab: { name, title, icon, active, divider }, count, isFirst }: EntryProps) {
  const id = `app-menu-${name}`
  return (
    <button
      type="button"
      class={`app-menu-entry ${active ? 'active' : ''} ${divider ? 'divider' : ''}`}
      data-autofocus={isFirst || undefined}
      aria-label={`side-menu-${name}`}
      aria-labelledby={count ? `${id}-title ${id}-count` : `${id}-title`}
      aria-current={active ? 'page' : undefined}
      onClick={() => sideMenu().switchTab(name)}
    >
      <i class={`fa ${icon}`} />
      <span id={`${id}-title`}>{title}</span>
      {count > 0 && (
        <span id={`${id}-count`} class="pm-count" translate={false}>
          {count}
        </span>
      )}
    </button>
  )
}
