/**
 * The ports of the merchant's site, the backend and the widget host in development. Built pages contain
 * them; a server with other ports replaces them in the pages that it sends.
 */
export const PORTS = { site: 3000, backend: 3001, widgets: 3002 }

export const originAt = (port: number) => `http://127.0.0.1:${port}`
