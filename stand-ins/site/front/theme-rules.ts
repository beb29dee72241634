/** The page width from which a class applies, in pixels: "col-md-3" needs 768. */
const BREAKPOINTS = { '': 0, 'sm-': 576, 'md-': 768, 'lg-': 992, 'xl-': 1200 }
/**
 * The position is the number in the class name, so "mt-3" means 16px. Inserting a value would
 * shift the meaning of all later steps.
 */
const SPACINGS = ['0', '4px', '8px', '16px', '24px', '48px']
/**
 * The letter in the class name, and the endings it adds to "margin" or "padding". The empty ending
 * sets all four sides at once. It comes first so that a single side can still override it at the
 * same width.
 */
const SIDES = {
  '': [''],
  t: ['-top'],
  b: ['-bottom'],
  s: ['-left'],
  e: ['-right'],
  x: ['-left', '-right'],
  y: ['-top', '-bottom'],
}
const DISPLAYS = ['none', 'block', 'inline-block', 'flex', 'inline-flex', 'grid']
const COLORS = {
  primary: '#7a2335',
  secondary: '#7b6c62',
  success: '#2f6b4a',
  danger: '#b3261e',
  warning: '#b98a2f',
  info: '#2c5d73',
  light: '#fffdf9',
  dark: '#2a211d',
}
/** Background, text and accent. */
const SCHEMES = [
  ['#fffdf9', '#2a211d', '#7a2335'],
  ['#7a2335', '#fff8ef', '#ffd9a0'],
  ['#f5efe6', '#2a211d', '#7a2335'],
  ['#eef0e8', '#26302a', '#2f6b4a'],
  ['#2a211d', '#f5efe6', '#e9c48f'],
]
/** The front page doesn't use these parts. Their rules make the style sheet as large as a real theme's. */
const UNUSED_PARTS = {
  product: ['gallery', 'thumbnail', 'title', 'form', 'option', 'quantity', 'tabs', 'zoom'],
  cart: ['drawer', 'row', 'remove', 'note', 'total', 'coupon', 'empty'],
  account: ['menu', 'order', 'address', 'password'],
  collection: ['filter', 'facet', 'sort', 'count', 'pages'],
  blog: ['author', 'comment', 'share', 'related'],
  modal: ['dialog', 'head', 'body', 'foot', 'close'],
  accordion: ['item', 'button', 'panel'],
}

/** The repetitive rules of the theme's style sheet. The build appends them to `theme.css`. */
export function themeRules() {
  // The widths have to rise from entry to entry. The rules for one property weigh the same at each
  // width, so on a wide screen the last one that applies wins, and "col-lg-3" can override
  // "col-6".
  const atWidths = Object.entries(BREAKPOINTS).map(([prefix, width]) => {
    const rules = [
      ...columnRules(prefix),
      ...marginAndPaddingRules(prefix),
      ...layoutRules(prefix),
    ].join('\n')
    // The width 0 is falsy, so the classes without a prefix stand outside any media query.
    return width ? `@media (min-width: ${width}px) {\n${rules}\n}` : rules
  })
  return [...unusedPartRules(), ...colorRules(), ...schemeRules(), ...atWidths].join('\n')
}

function columnRules(prefix: string) {
  return Array.from({ length: 12 }, (_, index) => {
    // The index starts at 0, so index 5 gives .col-6 and 6 / 12, which is 50%.
    const share = `${((index + 1) / 12) * 100}%`
    return `.col-${prefix}${index + 1} { flex: 0 0 auto; width: ${share}; }`
  })
}

/**
 * Combines 2 properties, 7 sides and 6 steps into 84 rules per width. For the prefix "md-", the
 * side x and step 2 the result is .mx-md-2 with margin-left and margin-right of 8px. The
 * !important lets these classes win over the ordinary rules of a component.
 */
function marginAndPaddingRules(prefix: string) {
  return Object.entries({ m: 'margin', p: 'padding' }).flatMap(([letter, property]) =>
    Object.entries(SIDES).flatMap(([side, ends]) =>
      SPACINGS.map((distance, step) => {
        const all = ends.map(end => `${property}${end}: ${distance} !important`).join('; ')
        return `.${letter}${side}-${prefix}${step} { ${all}; }`
      }),
    ),
  )
}

function layoutRules(prefix: string) {
  // Only justify-content uses these longer values; align-items and text-align below take the plain
  // names.
  const ends = { start: 'flex-start', center: 'center', end: 'flex-end', between: 'space-between' }
  return [
    ...DISPLAYS.map(display => `.d-${prefix}${display} { display: ${display} !important; }`),
    ...Object.entries(ends).map(
      ([name, end]) => `.justify-content-${prefix}${name} { justify-content: ${end} !important; }`,
    ),
    ...['start', 'center', 'end'].flatMap(name => [
      `.align-items-${prefix}${name} { align-items: ${name} !important; }`,
      `.text-${prefix}${name} { text-align: ${name} !important; }`,
    ]),
  ]
}

function colorRules() {
  return [
    '.text-muted { color: #7b6c62; }',
    '.text-capitalize { text-transform: capitalize; }',
    ...Object.entries(COLORS).flatMap(([name, color]) => {
      // The light colour is the same as the usual text on buttons, which would vanish on it, so it
      // alone gets dark text.
      const on = name === 'light' ? '#2a211d' : '#fffdf9'
      return [
        `.text-${name} { color: ${color}; }`,
        `.bg-${name} { background-color: ${color}; }`,
        `.btn-${name} { background: ${color}; color: ${on}; }`,
        `.btn-${name}:hover { color: ${on}; filter: brightness(1.15); }`,
        `.btn-outline-${name} { border-color: ${color}; color: ${color}; }`,
        `.btn-outline-${name}:hover { background: ${color}; color: ${on}; }`,
        `.alert-${name} { border-left: 4px solid ${color}; padding: 12px 16px; }`,
        `.alert-${name} a { color: ${color}; font-weight: 600; }`,
      ]
    }),
  ]
}

/**
 * Each scheme sets three custom properties, which everything inside it inherits until a nested
 * scheme sets its own. Only a div gets its background and text colour directly from here, such as
 * the announcement bar; a section with a scheme class gets the properties. The number in the class
 * is the position plus one, so the first entry is .scheme-1, which the body of the front page
 * wears.
 */
function schemeRules() {
  return SCHEMES.flatMap(([background, text, accent], index) => {
    const scheme = `.scheme-${index + 1}`
    return [
      `${scheme} { --scheme-ground: ${background}; --scheme-text: ${text}; --scheme-accent: ${accent}; }`,
      `div${scheme} { background: ${background}; color: ${text}; }`,
      `${scheme} .section-header a { color: ${accent}; }`,
      `${scheme} .form-check-label { color: ${text}; }`,
      `${scheme} input:checked + .form-check-label { color: ${accent}; }`,
      `${scheme} blockquote { border-color: ${accent}; }`,
      `${scheme} hr { border-color: ${accent}; }`,
    ]
  })
}

/**
 * Writes four rules for each name, 144 for the 36 names. The pair cart and drawer, for example,
 * gives selectors that begin with .cart .cart-drawer.
 */
function unusedPartRules() {
  return Object.entries(UNUSED_PARTS).flatMap(([page, names]) =>
    names.flatMap(name => [
      `.${page} .${page}-${name} { position: relative; margin-bottom: 16px; }`,
      `.${page} .${page}-${name} > a:hover { color: var(--color-accent); }`,
      `.${page} .${page}-${name} li + li { margin-top: 8px; }`,
      `.template-${page} .${page}-${name} h2 { font-size: 22px; }`,
    ]),
  )
}
