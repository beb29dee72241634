declare const __PELLMORA_BUILD__: string | undefined

/** The id of the build that made this script. Each change of a served file gives another id. */
export const buildId = typeof __PELLMORA_BUILD__ === 'undefined' ? 'none' : __PELLMORA_BUILD__
