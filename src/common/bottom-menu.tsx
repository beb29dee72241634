/*
 * Draws the tabs as footer buttons and keeps no state: a tap passes the tab's name to
 * `switchItem`, and the `active` flags in the props decide which tab is marked.
 */
import type { MenuTab } from '../client/records/app-config'

interface BottomMenuProps {
  /** The visible tabs, in their order. */
  tabs: readonly MenuTab[]
  cartItemCount: number
  /** Opens the tab with this name. */
  switchItem(name: string): void
}

/**
 * Names must be unique, since they serve as keys and in element ids. With 3 items in the cart,
 * `checkout` is announced by its title and "3"; at 0 the badge is absent, and its id in
 * `aria-labelledby` is ignored.
 */
export function BottomMenu({ tabs, cartItemCount, switchItem }: BottomMenuProps) {
  return (
    <footer id="main-footer" class="bottom-menu pm-header-background">
      {tabs.map(({ name, title, icon, active, divider }) => (
        <button
          key={name}
          type="button"
          class={`${active ? 'active' : ''} ${divider ? 'divider' : ''}`}
          aria-label={`side-menu-${name}`}
          aria-labelledby={`side-menu-${name} side-menu-${name}-count`}
          aria-current={active ? 'page' : undefined}
          onClick={() => switchItem(name)}
        >
          <i class={`tab-icon fa ${name} ${icon}`} />
          <span id={`side-menu-${name}`}>{title}</span>
          {name === 'checkout' && cartItemCount > 0 && (
            <span id={`side-menu-${name}-count`} class="pm-count">
              {cartItemCount}
            </span>
          )}
        </button>
      ))}
    </footer>
  )
}
