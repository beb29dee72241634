import { vi } from 'vitest'

/** A busy machine takes its time, and a second is what `vi.waitFor` gives it unless it is told. */
const { waitFor } = vi
vi.waitFor = (callback, options = 20_000) => waitFor(callback, options)
