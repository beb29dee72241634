/** Where the stand-ins listen in development; the built-in settings know these addresses. */
export const PORTS = { site: 3000, backend: 3001, widgets: 3002 }

export const originAt = (port: number) => `http://127.0.0.1:${port}`
