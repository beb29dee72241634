import type { CSSOptions } from 'vite'

/**
 * No element has these ids. They only make a rule stronger than the merchant's, even than "#page article".
 */
const EXTRA_SPECIFICITY = '#pm#pm'

/**
 * Limits the rules of a style sheet to our own views, so that it changes nothing else on a merchant's page.
 *
 * The browser checks each rule for every element of that page, and is fastest if most elements fail at the
 * first condition, a class of ours. So the condition that an element is in one of our views comes after it:
 *
 *     .pm-btn.small i    →  .pm-btn.small:is(.pm-view, .pm-view *, .pm-view #pm#pm) i
 *     .pm-view.pm-view a →  :where(.pm-view) a:is(*, #pm#pm)
 */
export const POSTCSS_FOR_OWN_VIEWS: CSSOptions['postcss'] = {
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
