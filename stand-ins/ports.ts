/**
 * The local servers' ports in development. Built pages contain these numbers. In tests the servers use free
 * ports, and replace the numbers in each page that they send.
 */
export const PORTS = { site: 3000, backend: 3001, widgets: 3002 }

export const originAt = (port: number) => `http://127.0.0.1:${port}`
