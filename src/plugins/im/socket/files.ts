/** The service names its files without a host, because each phone reaches it at an address of its own. */
const FILES = '/oss/files/'

/** In JSON text, also in the JSON text inside it. */
export const addHost = (json: string, host: string) => json.replaceAll(`"${FILES}`, `"${host}${FILES}`)

export const dropHost = (json: string, host: string) => json.replaceAll(`"${host}${FILES}`, `"${FILES}`)
