import type { onChange } from '../../../src/tools/changes'
import { refresh } from '../../../src/view/refresh'

interface Modules {
  'tools/changes'?: { onChange: typeof onChange }
}

/**
 * Pages of the widget host share their modules with the header script. This site's own scripts bring
 * theirs along, and would not hear of the answers that come to those of the header.
 */
const { pellmoraModules = {} } = globalThis as { pellmoraModules?: Modules }
pellmoraModules['tools/changes']?.onChange(refresh)
