declare const __PELLMORA_BUILD__: string | undefined

/** Which build this script is part of: any change to what we serve gives another. */
export const buildName = typeof __PELLMORA_BUILD__ === 'undefined' ? 'none' : __PELLMORA_BUILD__
