import type { CSSOptions } from 'vite'

/** No element has these ids: they only make a rule stronger than a merchant's own, be it "#page article". */
const STRONG = '#pm#pm'

/**
 * Lets a sheet's rules reach only what this system's own views draw, also where it stands in a merchant's
 * page.
 *
 * A browser tries these rules on all that such a page has, and gives up soonest at a class of ours. So the
 * question whether it stands in a view comes last:
 *
 *     .pm-btn.small i    →  .pm-btn.small:is(.pm-view, .pm-view *, .pm-view #pm#pm) i
 *     .pm-view.pm-view a →  :where(.pm-view) a:is(*, #pm#pm)
 */
export const OWN_VIEWS: CSSOptions['postcss'] = {
  plugins: [
    {
      postcssPlugin: 'own-views',
      Once(sheet) {
        sheet.walkRules(/^\.pm-view\./, rule => {
          rule.selector = rule.selector.replace(
            /\.pm-view\.pm-view(\s+[a-z\d*]*)?/g,
            `:where(.pm-view)$1:is(*, ${STRONG})`,
          )
        })
        sheet.walkRules(/^(?!:root|:where)/, rule => {
          const { parent } = rule
          const isStep = parent && 'name' in parent && parent.name === 'keyframes'
          if (isStep || isNested(rule)) return
          rule.selectors = rule.selectors.map(selector =>
            selector.replace(
              /^[a-z\d*]*(?:[.#][\w-]+|:is\([^()]*\))*/,
              `$&:is(.pm-view, .pm-view *, .pm-view ${STRONG})`,
            ),
          )
        })
      },
    },
  ],
}

/** A rule within another one has its strength from there, also where a media query lies between them. */
function isNested({ parent }: { parent?: object }): boolean {
  if (!parent) return false
  return ('selector' in parent && Boolean(parent.selector)) || isNested(parent)
}
