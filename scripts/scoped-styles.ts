import type { CSSOptions } from 'vite'

/**
 * No element has these ids. In a selector they only raise its specificity, so that our rule wins over the
 * merchant's rules, even over "#page article".
 */
const EXTRA_SPECIFICITY = '#pm#pm'

/**
 * Limits the rules of a style sheet to our own views, so that they change nothing else on a merchant's page.
 * Our views are the elements with the class `pm-view`, and all elements in them:
 *
 *     .pm-btn.small i     →  .pm-btn.small:is(.pm-view, .pm-view *, .pm-view #pm#pm) i
 *
 * The added condition stands behind our own class, because browsers check each rule for every element of the
 * page: they are fastest if most elements fail at the first condition.
 *
 * Basic rules, like those for all links, name the class `pm-view` twice in our style sheets. They also win
 * over the merchant's rules, but not over our rules for a class:
 *
 *     .pm-view.pm-view a  →  :where(.pm-view) a:is(*, #pm#pm)
 */
export const SCOPING_OPTIONS: CSSOptions['postcss'] = {
  plugins: [
    {
      postcssPlugin: 'own-views',
      Once(sheet) {
        sheet.walkRules(/^\.pm-view\./, rule => {
          rule.selector = rule.selector.replace(
            /\.pm-view\.pm-view(\s+[a-z\d*]*)?/g,
            `:where(.pm-view)$1:is(*, ${EXTRA_SPECIFICITY})`,
          )
        })
        sheet.walkRules(/^(?!:root|:where)/, rule => {
          const { parent } = rule
          const isStep = parent && 'name' in parent && parent.name === 'keyframes'
          if (isStep || isNested(rule)) return
          rule.selectors = rule.selectors.map(selector =>
            selector.replace(
              /^[a-z\d*]*(?:[.#][\w-]+|:is\([^()]*\))*/,
              `$&:is(.pm-view, .pm-view *, .pm-view ${EXTRA_SPECIFICITY})`,
            ),
          )
        })
      },
    },
  ],
}

/** Whether a rule is inside another rule, also through a media query. It is then as strong as that rule. */
function isNested({ parent }: { parent?: object }): boolean {
  if (!parent) return false
  return ('selector' in parent && Boolean(parent.selector)) || isNested(parent)
}
