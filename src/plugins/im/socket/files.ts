/** The service names its files without a host, because each phone reaches it at an address of its own. */
const PATH = '/oss/(?:files|portraits)/'

/** In JSON text, also in the JSON text inside it. */
export const addHost = (json: string, host: string) =>
  json.replaceAll(new RegExp(`"(?=${PATH})`, 'g'), `"${host}`)

export const dropHost = (json: string, host: string) =>
  json.replaceAll(new RegExp(`"${host.replaceAll('.', '\\.')}(?=${PATH})`, 'g'), '"')
