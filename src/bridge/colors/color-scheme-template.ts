/** Selects the pages and elements in which scroll bars have the store's colour. */
const PAGES_WITH_COLORED_SCROLL_BARS =
  ':is(body[id^="pellmora"], #starter, #mobile_client, store-front-search, .store-front-search, categories-browser, .categories-browser)'

/**
 * All CSS rules with a store's colours. `$PM-yellow` is replaced by the store's colour `pm_yellow`.
 *
 * - Never rename a class: merchants' own pages use these classes.
 * - Write `border-color`, not `border`. If the store's colour is missing, browsers ignore `border-color`, but
 *   `border` would still draw a line.
 * - `--pm-primary` is `pm_yellow`, made darker or lighter until texts can be read. It exists only in our own
 *   elements. Elsewhere `var(--pm-primary, $PM-yellow)` is plain `pm_yellow`.
 * - `!important` wins over the style sheets of merchants' pages.
 */
export const COLOR_SCHEME_TEMPLATE = `
.pm-primary-color { color: var(--pm-primary, $PM-yellow) !important }
.pm-primary-fill { fill: var(--pm-primary, $PM-yellow) !important }
.pm-primary-background { background-color: $PM-yellow }
.pm-primary-placeholder.pm-primary-color { background-color: transparent }
.pm-primary-placeholder.pm-primary-color::placeholder { color: var(--pm-primary, $PM-yellow); opacity: .7 }
.pm-border-primary { border-color: $PM-yellow !important }
.pm-primary-alt-color { color: var(--pm-primary-alt, $PM-main-alt) !important }
.pm-primary-alt-color-normal { color: var(--pm-primary-alt, $PM-main-alt) }
.pm-primary-alt-fill { fill: var(--pm-primary-alt, $PM-main-alt) !important }
.pm-primary-alt-background, button.pm-primary-alt-background:is(:hover, :active, :focus) { background-color: $PM-main-alt !important }
.pm-primary-alt-border-color, .pm-border-primary-alt { border-color: $PM-main-alt !important }
.pm-secondary-color { color: $PM-black }
.pm-secondary-background, button.pm-secondary-background:is(:hover, :active, :focus) { background-color: $PM-black }
.pm-border-secondary { border-color: $PM-black !important }
.pm-secondary-alt-color { color: var(--pm-secondary-alt, $PM-background-alt) }
.pm-secondary-alt-background, button.pm-secondary-alt-background:is(:hover, :active, :focus) { background-color: $PM-background-alt }
.pm-hoverable-link:hover { color: var(--pm-secondary-alt, $PM-background-alt) !important }
.pm-white-color { color: $PM-white }
.pm-white-background { background-color: $PM-white }
.pm-white-background-important { background-color: $PM-white !important }
.pm-header-background { background-color: $PM-header }
.pm-header-color { color: $PM-header }
.pm-discount-banner-alt-color { color: $PM-discount-banner-alt }
.pm-merchant-name-color { color: $PM-merchant-name-color }
.pm-gray-color { color: var(--pm-gray, #adadad) }
.pm-background-black-white-10.tab-active { background-color: $PM-white; background-color: color-mix(in srgb, $PM-white 90%, black) }

.button-pellmora, .button-pellmora:active { background-color: $PM-yellow; color: $PM-black }
.button-pellmora-outline { border-color: var(--pm-primary, $PM-yellow); color: var(--pm-primary, $PM-yellow) }
.button-pellmora-outline:active { border-color: var(--pm-primary, $PM-yellow); color: var(--pm-primary, $PM-yellow) !important }
.button-pellmora-alt { background-color: $PM-main-alt; color: $PM-white }
.button-pellmora-alt:hover { background-color: $PM-main-alt; color: #ddd }
.button-pellmora-alt:active { background-color: $PM-background-alt; color: #ddd }
.pm-btn { background-color: $PM-main-alt; color: $PM-white !important }
.pm-btn-important { background-color: $PM-main-alt !important; color: $PM-white !important }
.pm-toggle-button, .pm-toggle-button:hover { border-color: var(--pm-primary, $PM-yellow); color: var(--pm-primary, $PM-yellow) }
.pm-toggle-button.active, .pm-toggle-button.active:hover { background-color: $PM-yellow; border-color: $PM-yellow; color: $PM-black }
.pm-toggle-button-alt, .pm-toggle-button-alt:hover { background-color: $PM-white; border-color: $PM-main-alt; color: $PM-main-alt }
.pm-toggle-button-alt.active, .pm-toggle-button-alt.active:hover { background-color: $PM-main-alt; border-color: $PM-main-alt; color: $PM-white }
.pm-clear-button { color: var(--pm-primary, $PM-yellow) }

.pm-check:checked { background-color: $PM-main-alt; border-color: $PM-main-alt }
.pm-checkbox .pm-check { border-color: $PM-yellow }
.pm-checkbox .pm-check:checked { background-color: $PM-yellow; border-color: $PM-yellow }
.pm-checkbox-alt .pm-check { border-color: $PM-main-alt }
.pm-checkbox-alt .pm-check:checked { background-color: $PM-main-alt; border-color: $PM-main-alt }
#pm-checkout-options .option-required .pm-check:checked:disabled { background-color: $PM-main-alt }
.pm-switch:checked { background-color: $PM-yellow; border-color: $PM-yellow }
:is(.credit-cards-container, .single-credit-card, .address-page-container, .single-address) .pm-switch:checked { background-color: $PM-main-alt }

.spinner svg { width: 50px; height: 50px; stroke: var(--pm-primary, $PM-yellow); fill: var(--pm-primary, $PM-yellow) }
.pm-btn .spinner svg { stroke: currentColor; fill: currentColor }
.price-slider :is(.pm-slider-bar, .pm-slider-range) { background-color: $PM-yellow }
.price-slider :is(:active, :focus)::-webkit-slider-thumb { background-color: $PM-yellow }
.price-slider :is(:active, :focus)::-moz-range-thumb { background-color: $PM-yellow }
#messageData .title-row { border-color: $PM-main-alt }
.pm-pane { background-color: $PM-black }
@media (hover: hover) and (pointer: fine) {
  :is(buy-or-attend-button, .buy-or-attend-button) .event-button:hover { color: white; background-color: $PM-main-alt !important; background-color: color-mix(in srgb, $PM-main-alt 70%, transparent) !important }
}
:is(.gift-card-tabs, .wine-club-tabs) .pm-tabs { background-color: $PM-black }
:is(.gift-card-tabs, .wine-club-tabs) .tab-active { border-color: $PM-yellow }
.gift-card-container .pm-page-dot { background-color: $PM-yellow }
.hr-sect::before, .hr-sect::after { background-color: $PM-yellow }
.order-type-bar button { background-color: $PM-black; border-color: $PM-yellow; color: $PM-yellow }
.order-type-bar button.active { background-color: $PM-yellow; color: $PM-black }
.tip-options-container .order-type-bar button { background-color: $PM-white; border-color: $PM-main-alt; color: $PM-main-alt }
.tip-options-container .order-type-bar button.active { background-color: $PM-main-alt; color: $PM-white }
:is(.registration-form, .login-form, .share-container, #token-login-form, #password-login-form, #token-verify-form) .pm-item { border-bottom-color: #444 }
.new-card-container .center-or .scan-button-outline { border-color: var(--pm-primary-alt, $PM-main-alt); color: var(--pm-primary-alt, $PM-main-alt) }
.rating-container .rating { color: var(--pm-primary-alt, $PM-main-alt) }
.gift-modal-container .pm-popup { background-color: $PM-black }
.merchant-search-item.selected-merchant { border-color: $PM-main-alt }
.merchant-search-item.selected-merchant [class*="store-type-icon"] { color: var(--pm-primary-alt, $PM-main-alt) }
.pac-container .pac-item { border-top: 1px solid #ddd }
.pac-container .pac-item:hover { background-color: #ddd; color: black }
.congrats-container .wrapper :is(.excess-left, .excess-right) { background-color: $PM-yellow }
.congrats-container .wrapper .top-right { border-color: $PM-yellow transparent transparent transparent }
.congrats-container .wrapper .top-left { border-color: transparent $PM-yellow transparent transparent }
.congrats-container .wrapper .bottom-left { border-color: transparent transparent $PM-yellow transparent }
.congrats-container .wrapper .bottom-right { border-color: transparent transparent transparent $PM-yellow }
.chat-button { background-color: $PM-yellow; border-width: 2px; border-style: solid; border-color: $PM-black }
#mobile-core-products .products-group-section-text { color: var(--pm-primary, $PM-yellow) }
@media (min-width: 800px) {
  ${PAGES_WITH_COLORED_SCROLL_BARS} ::-webkit-scrollbar { width: 5px }
  ${PAGES_WITH_COLORED_SCROLL_BARS} ::-webkit-scrollbar-track { background-color: transparent }
  ${PAGES_WITH_COLORED_SCROLL_BARS} ::-webkit-scrollbar-thumb { background-color: $PM-yellow }
}
`
