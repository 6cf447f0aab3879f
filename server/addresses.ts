import type { Settings } from './settings'
import { networkInterfaces } from 'node:os'

const everywhere = new Set(['0.0.0.0', '::'])
/** Networks that this machine keeps for its own guests. */
const inner = /^(?:docker|br-|veth|virbr|vmnet|vEthernet)/

/** Whether a server listens in all networks, so that its host is no address. */
const isEverywhere = ({ host }: Pick<Settings, 'host'>) => everywhere.has(host)

const addressAt = (host: string, port: number) => `http://${host.includes(':') ? `[${host}]` : host}:${port}`

/** Where this very machine finds it: a server that listens in one network alone has no other address. */
export const ownAddress = (settings: Pick<Settings, 'host' | 'port'>) => addressAt(isEverywhere(settings) ? 'localhost' : settings.host, settings.port)

/** Where others find the app: at its public address, or where phones nearby find this machine, if they do. The address of a proxy in front has to be told. */
export function addressesOf(settings: Pick<Settings, 'site' | 'host' | 'port' | 'isOpen' | 'trustedProxy'>, networks = networkInterfaces()): string[] {
  if (settings.site)
    return [settings.site]
  if (!settings.isOpen || settings.trustedProxy || !settings.host)
    return []
  const hosts = isEverywhere(settings)
    ? Object.entries(networks)
        .filter(([name]) => !inner.test(name))
        .flatMap(([, addresses = []]) => addresses.filter(({ family, internal }) => family === 'IPv4' && !internal))
        .map(({ address }) => address)
    : [settings.host]
  return hosts.map(host => addressAt(host, settings.port))
}
