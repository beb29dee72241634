/** The stand-ins' ports in development. The built pages contain these addresses. */
export const PORTS = { site: 3000, backend: 3001, widgets: 3002 }

export const originAt = (port: number) => `http://127.0.0.1:${port}`
