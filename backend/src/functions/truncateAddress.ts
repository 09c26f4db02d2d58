/** The first 24 bits of an IPv4 address, the first 64 of an IPv6 one: enough of a proof, and nobody's own. */
export function truncateAddress(address: string): string {
  if (!address.includes(':')) return `${address.split('.').slice(0, 3).join('.')}.0`
  const [start = '', end] = address.split('::')
  const groups = (text = '') => (text ? text.split(':') : [])
  const given = groups(start)
  const zeros = end === undefined ? 0 : 8 - given.length - groups(end).length
  const all = [...given, ...Array<string>(zeros).fill('0'), ...groups(end)]
  return `${all.slice(0, 4).join(':')}::`
}

/** By what tries are counted: whoever has a connection with IPv6 picks from billions of addresses, and often from hundreds of networks. */
export const networkOf = (address: string): string =>
  address.includes(':') ? `${truncateAddress(address).split(':').slice(0, 3).join(':')}::` : address
