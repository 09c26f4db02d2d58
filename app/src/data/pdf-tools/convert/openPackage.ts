import { unzipSync } from 'fflate'
import { parseXml, type XmlElement } from '@/shared/utils/parseXml'
import { PdfToolFailure } from '../toolOutput'

/** More than this at once, and a phone gives up. A few bytes can be packed so that they unpack to gigabytes. */
const sizeLimit = 600_000_000

export interface Relation {
  /** The last word of its kind: "image", "styles". */
  type: string
  /** A part of the package, or an address elsewhere. */
  target: string
  isExternal: boolean
}

/** The parts of an office file or of an XPS document. Names don't differ by their case. */
export interface OpenPackage {
  bytes: (part: string) => Uint8Array | undefined
  /** Null where the part is missing; a damaged one ends the whole. */
  xml: (part: string) => XmlElement | null
  /** The relations of a part by their ids; those of the package itself for "". */
  relations: (part: string) => ReadonlyMap<string, Relation>
  /** The first part to which `part` points with this type. */
  related: (part: string, type: string) => string | undefined
}

const decoders = { 255: 'utf-16le', 254: 'utf-16be' } as const

export const decodeXml = (bytes: Uint8Array): string =>
  new TextDecoder(decoders[bytes[0] as keyof typeof decoders] ?? 'utf-8').decode(bytes)

/** Parts point at each other relative to their folder, or with "/" from the top. */
export function resolvePart(from: string, target: string): string {
  const path = target.startsWith('/') ? [] : from.split('/').slice(0, -1)
  for (const step of decodeURI(target.replace(/%(?![\da-f]{2})/gi, '%25')).split('/')) {
    if (step === '..') path.pop()
    else if (step && step !== '.') path.push(step)
  }
  return path.join('/')
}

export function openPackage(archive: Uint8Array): OpenPackage {
  let total = 0
  const files = unzipSync(archive, {
    filter: ({ originalSize }) => {
      total += originalSize
      if (total > sizeLimit) throw new PdfToolFailure('FILE_TOO_LARGE', 'Unpacks to more than fits')
      return true
    },
  })
  const parts = new Map(Object.entries(files).map(([name, bytes]) => [name.toLowerCase(), bytes]))
  const bytes = (part: string) => parts.get(part.toLowerCase())
  const xml = (part: string) => {
    const found = bytes(part)
    if (!found) return null
    const { root, fault } = parseXml(decodeXml(found), (message) => message.includes('entity'))
    if (fault) throw new Error(`${part}: ${fault}`)
    return root
  }
  const known = new Map<string, ReadonlyMap<string, Relation>>()
  const relations = (part: string) => {
    const cached = known.get(part)
    if (cached) return cached
    const [, folder = '', name = ''] = /^(.*\/)?([^/]*)$/.exec(part) ?? []
    const read = new Map<string, Relation>()
    for (const { attributes } of xml(`${folder}_rels/${name}.rels`)?.children ?? []) {
      const { Id = '', Type = '', Target = '', TargetMode } = attributes
      const isExternal = TargetMode === 'External'
      const type = Type.slice(Type.lastIndexOf('/') + 1)
      read.set(Id, { type, isExternal, target: isExternal ? Target : resolvePart(part, Target) })
    }
    known.set(part, read)
    return read
  }
  const related = (part: string, type: string) =>
    [...relations(part).values()].find((relation) => relation.type === type && !relation.isExternal)?.target
  return { bytes, xml, relations, related }
}

/** An attribute by its local name: files choose their own prefixes. */
export function attributeOf({ attributes }: XmlElement, name: string): string | undefined {
  const own = attributes[`w:${name}`] ?? attributes[name]
  if (own !== undefined) return own
  for (const key in attributes) {
    if (key.endsWith(`:${name}`)) return attributes[key]
  }
  return undefined
}
