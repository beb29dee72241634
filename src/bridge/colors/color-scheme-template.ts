const SCROLLED =
  ':is(body[id^="pellmora"], #starter, #mobile_client, .store-front-search, .categories-browser)'

/**
 * Every rule that takes a store's colour, with a placeholder for each: `$PM-yellow` is `pm_yellow`.
 * The class names are shared with every screen and with merchants' own pages. Only long properties
 * stand here ("border-color", never "border"), so that an empty place voids its declaration.
 * Texts take the variables of the surface on which they stand.
 *
 * Forced colours win over the pages' own style sheets.
 */
export const COLOR_SCHEME_TEMPLATE = `
.pm-primary-color { color: var(--pm-primary) !important }
.pm-primary-fill { fill: var(--pm-primary) !important }
.pm-primary-background { background-color: $PM-yellow }
.pm-primary-placeholder.pm-primary-color { background-color: transparent }
.pm-primary-placeholder.pm-primary-color::placeholder { color: var(--pm-primary); opacity: .7 }
.pm-border-primary { border-color: $PM-yellow !important }
.pm-primary-alt-color { color: var(--pm-primary-alt) !important }
.pm-primary-alt-color-normal { color: var(--pm-primary-alt) }
.pm-primary-alt-fill { fill: var(--pm-primary-alt) !important }
.pm-primary-alt-background, button.pm-primary-alt-background:is(:hover, :active, :focus) { background-color: $PM-main-alt !important }
.pm-primary-alt-border-color, .pm-border-primary-alt { border-color: $PM-main-alt !important }
.pm-secondary-color { color: $PM-black }
.pm-secondary-background, button.pm-secondary-background:is(:hover, :active, :focus) { background-color: $PM-black }
.pm-border-secondary { border-color: $PM-black !important }
.pm-secondary-alt-color { color: var(--pm-secondary-alt) }
.pm-secondary-alt-background, button.pm-secondary-alt-background:is(:hover, :active, :focus) { background-color: $PM-background-alt }
.pm-hoverable-link:hover { color: var(--pm-secondary-alt) !important }
.pm-white-color { color: $PM-white }
.pm-white-background { background-color: $PM-white }
.pm-white-background-important { background-color: $PM-white !important }
.pm-header-background { background-color: $PM-header }
.pm-header-color { color: $PM-header }
.pm-discount-banner-alt-color { color: $PM-discount-banner-alt }
.pm-merchant-name-color { color: $PM-merchant-name-color }
.pm-gray-color { color: var(--pm-gray) }

.button-pellmora, .button-pellmora:active { background-color: $PM-yellow; color: $PM-black }
.button-pellmora-outline { border-color: var(--pm-primary); color: var(--pm-primary) }
.button-pellmora-outline:active { border-color: var(--pm-primary); color: var(--pm-primary) !important }
.button-pellmora-alt { background-color: $PM-main-alt; color: $PM-white }
.button-pellmora-alt:hover { background-color: $PM-main-alt; color: #ddd }
.button-pellmora-alt:active { background-color: $PM-background-alt; color: #ddd }
.pm-btn { background-color: $PM-main-alt; color: $PM-white !important }
.pm-btn-important { background-color: $PM-main-alt !important; color: $PM-white !important }
.pm-toggle-button, .pm-toggle-button:hover { border-color: var(--pm-primary); color: var(--pm-primary) }
.pm-toggle-button.active, .pm-toggle-button.active:hover { background-color: $PM-yellow; border-color: $PM-yellow; color: $PM-black }
.pm-toggle-button-alt, .pm-toggle-button-alt:hover { background-color: $PM-white; border-color: $PM-main-alt; color: $PM-main-alt }
.pm-toggle-button-alt.active, .pm-toggle-button-alt.active:hover { background-color: $PM-main-alt; border-color: $PM-main-alt; color: $PM-white }
.pm-clear-button { color: var(--pm-primary) }

.spinner svg { width: 50px; height: 50px; stroke: var(--pm-primary); fill: var(--pm-primary) }
.pm-btn .spinner svg { stroke: currentColor; fill: currentColor }
.pm-pane { background-color: $PM-black }
.chat-button { background-color: $PM-yellow; border-width: 2px; border-style: solid; border-color: $PM-black }
@media (min-width: 800px) {
  ${SCROLLED} ::-webkit-scrollbar { width: 5px }
  ${SCROLLED} ::-webkit-scrollbar-track { background-color: transparent }
  ${SCROLLED} ::-webkit-scrollbar-thumb { background-color: $PM-yellow }
}
`
