import type { CSSOptions } from 'vite'

/**
 * `:is(*, #pm#pm)` matches every element, but counts as two ids. So our rule wins over the merchant's rules,
 * even over "#page article".
 */
const EXTRA_SPECIFICITY = '#pm#pm'

/**
 * Options for PostCSS that limit a style sheet to our own views. On a merchant's page the sheet then changes
 * nothing else. Our views are the elements with the class `pm-view`, and all elements in them.
 */
export const SCOPING_OPTIONS: CSSOptions['postcss'] = {
  plugins: [
    {
      postcssPlugin: 'scoped-styles',
      Once(sheet) {
        // `.pm-view.pm-view a` becomes `:where(.pm-view) a:is(*, #pm#pm)`. This rule wins over the merchant's
        // rules, but not over our rules for a class, like `.pm-btn`: these get the two ids below.
        sheet.walkRules(/^\.pm-view\./, rule => {
          rule.selector = rule.selector.replace(
            /\.pm-view\.pm-view(\s+[a-z\d*]*)?/g,
            `:where(.pm-view)$1:is(*, ${EXTRA_SPECIFICITY})`,
          )
        })
        // `.pm-btn i` becomes `.pm-btn:is(.pm-view, .pm-view *, .pm-view #pm#pm) i`. The ids only let the rule
        // win. `:is()` comes after `.pm-btn`: browsers then check it only for elements with this class.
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

/** Whether a rule is inside another rule. If the outer rule is limited to our views, the inner one is, too. */
function isNested({ parent }: { parent?: object }): boolean {
  if (!parent) return false
  return ('selector' in parent && Boolean(parent.selector)) || isNested(parent)
}
