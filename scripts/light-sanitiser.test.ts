// @vitest-environment jsdom
import { readFile } from 'node:fs/promises'
import DOMPurify from 'dompurify'
import { expect, test } from 'vitest'
import { lighten } from './light-sanitiser'

/**
 * Read as text, because `lighten` edits source code. The path counts from the folder in which the
 * tests run.
 */
const whole = await readFile('node_modules/dompurify/dist/purify.es.mjs', 'utf8')
const light = lighten(whole)
/**
 * The edited code exists only in memory, so it is imported from a data URL. Unencoded, a "#" in it
 * would cut the module short.
 */
const { default: LightPurify } = await import(
  /* @vite-ignore */ `data:text/javascript,${encodeURIComponent(light)}`
)

test('formulas and filters have lost their names', () => {
  expect(whole).toMatch(/feGaussianBlur.*msubsup/s)
  // Fails if the package changes so that the patterns no longer match, because `lighten` then
  // leaves these names in.
  expect(light).not.toMatch(/feGaussianBlur|msubsup|AsyncGenerator\.prototype/)
})

test.each([
  '<math><mi>x</mi><mtext><img src=x onerror=alert(1)></mtext></math>',
  '<math><mtext><table><mglyph><style><!--</style><img title="--&gt;&lt;img src=1 onerror=alert(1)&gt;">',
  '<form><math><mtext></form><form><mglyph><style></math><img src onerror=alert(1)>',
  '<svg><filter id="f"><feGaussianBlur/></filter><path d="M0 0"/><style><img src=x onerror=alert(1)></svg>',
  '<svg></p><style><a id="</style><img src=1 onerror=alert(1)>">',
  '<svg><foreignObject><math><annotation-xml encoding="text/html"><script>alert(1)</script>',
  '<math><annotation-xml encoding="text/html"><b onclick=alert(1)>A</b></annotation-xml></math>',
])('without them %j is read as before', markup => {
  // Neither profile needs the names of formulas or filters, which `lighten` removes.
  const settings = { USE_PROFILES: { html: true, svg: true } }
  expect(LightPurify.sanitize(markup, settings)).toBe(DOMPurify.sanitize(markup, settings))
})
