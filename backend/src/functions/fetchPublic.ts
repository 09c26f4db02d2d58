import { lookup } from 'node:dns'
import type { IncomingMessage, OutgoingHttpHeaders } from 'node:http'
import { request } from 'node:https'
import { BlockList, isIP } from 'node:net'

/** Everything that isn't the open internet: this machine, its network, and addresses with a purpose of their own. */
const inner = new BlockList()
for (const [network, prefix] of [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['100.64.0.0', 10],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.0.0.0', 24],
  ['192.0.2.0', 24],
  ['192.168.0.0', 16],
  ['198.18.0.0', 15],
  ['198.51.100.0', 24],
  ['203.0.113.0', 24],
  ['224.0.0.0', 3],
] as const)
  inner.addSubnet(network, prefix, 'ipv4')

/** The public addresses of IPv6, without the ranges that stand for IPv4 addresses. */
const world = new BlockList()
world.addSubnet('2000::', 3, 'ipv6')
const bridges = new BlockList()
for (const [network, prefix] of [
  ['2001::', 23],
  ['2001:db8::', 32],
  ['2002::', 16],
] as const)
  bridges.addSubnet(network, prefix, 'ipv6')

export function isPublicAddress(address: string): boolean {
  const version = isIP(address)
  if (version === 4) return !inner.check(address, 'ipv4')
  return version === 6 && world.check(address, 'ipv6') && !bridges.check(address, 'ipv6')
}

interface Limits {
  maxBytes: number
  /** How long reading may take in all, in milliseconds. */
  patience: number
  /** The beginning of the content type that is wanted. */
  type: string
  /** Whether a longer answer is cut instead of refused. */
  isCut?: boolean
}

const mostRedirects = 3

export interface PublicAnswer {
  type: string
  body: Buffer
  /** The address that answered, after redirects. */
  url: URL
}

/**
 * Reads an address that somebody typed. It is looked up once, and that very answer is connected to: a name can't point
 * to the open internet first and into this network then.
 */
export async function fetchPublic(address: string, limits: Limits): Promise<PublicAnswer> {
  const until = Date.now() + limits.patience
  let url = new URL(address)
  for (let step = 0; step <= mostRedirects; step++) {
    const answer = await readOnce(url, { ...limits, patience: until - Date.now() })
    if (!(answer instanceof URL)) return answer
    url = answer
  }
  throw new Error('too many redirects')
}

interface PublicRequest {
  method?: 'GET' | 'POST'
  headers: OutgoingHttpHeaders
  body?: Buffer
  patience: number
}

/** The beginning of an answer. Whoever gets it reads or destroys it. */
function ask(url: URL, { method = 'GET', headers, body, patience }: PublicRequest): Promise<IncomingMessage> {
  return new Promise((resolve, reject) => {
    if (url.protocol !== 'https:' || url.username || url.password || (url.port && url.port !== '443'))
      return reject(new Error('only https'))
    if (patience <= 0) return reject(new Error('too late'))
    const host = url.hostname.replace(/^\[|\]$/g, '')
    // A host that is a number is never looked up, so it is checked here.
    if (isIP(host) && !isPublicAddress(host)) return reject(new Error('not a public address'))
    const call = request(url, {
      method,
      headers,
      signal: AbortSignal.timeout(patience),
      lookup: (name, options, done) =>
        lookup(name, { ...options, all: true }, (error, found) => {
          const list = found as { address: string; family: number }[] | undefined
          if (error || !list?.length) return done(error ?? new Error('not found'), [])
          if (!list.every((entry) => isPublicAddress(entry.address)))
            return done(new Error('not a public address'), [])
          if (options.all) done(null, list)
          else done(null, list[0]?.address ?? '', list[0]?.family)
        }),
    })
    call.on('error', reject)
    call.on('response', resolve)
    call.end(body)
  })
}

/** Sends something to an address that a stranger named. Answers the status; nothing else is read. */
export async function postPublic(address: string, call: Omit<PublicRequest, 'method'>): Promise<number> {
  const answer = await ask(new URL(address), { ...call, method: 'POST' })
  answer.destroy()
  return answer.statusCode ?? 0
}

async function readOnce(url: URL, { maxBytes, patience, type, isCut }: Limits): Promise<PublicAnswer | URL> {
  const response = await ask(url, {
    headers: { accept: `${type}*`, 'user-agent': 'Mozilla/5.0 (compatible; Kelvora link preview)' },
    patience,
  })
  const { statusCode = 0, headers } = response
  if (statusCode >= 300 && statusCode < 400 && headers.location) {
    response.destroy()
    if (!URL.canParse(headers.location, url.href)) throw new Error('a broken redirect')
    return new URL(headers.location, url)
  }
  const given = headers['content-type'] ?? ''
  if (statusCode !== 200 || !given.startsWith(type)) {
    response.destroy()
    throw new Error(`it answered ${statusCode} ${given}`)
  }
  return new Promise((resolve, reject) => {
    const parts: Buffer[] = []
    let size = 0
    const finish = () => resolve({ type: given, body: Buffer.concat(parts), url })
    response.on('data', (part: Buffer) => {
      size += part.length
      parts.push(part)
      if (size <= maxBytes) return
      response.destroy()
      if (isCut) finish()
      else reject(new Error('too large'))
    })
    response.on('end', finish)
    response.on('error', reject)
  })
}
