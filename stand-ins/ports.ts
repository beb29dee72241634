/**
 * The ports of the local servers in development. The built pages contain these numbers. Tests use any free
 * ports: their servers replace the numbers in each page that they send.
 */
export const PORTS = { site: 3000, backend: 3001, widgets: 3002 }

export const originAt = (port: number) => `http://127.0.0.1:${port}`
