/**
 * The ports of the local servers in development, which built pages contain. Tests use any free ports: their
 * servers replace these ports in each page that they send.
 */
export const PORTS = { site: 3000, backend: 3001, widgets: 3002 }

export const originAt = (port: number) => `http://127.0.0.1:${port}`
