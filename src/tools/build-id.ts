declare const __PELLMORA_BUILD__: string | undefined

/** The name of this script's build. It changes whenever a served file changes. */
export const buildId = typeof __PELLMORA_BUILD__ === 'undefined' ? 'none' : __PELLMORA_BUILD__
