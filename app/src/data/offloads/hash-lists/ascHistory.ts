import { toHex } from '@common/toHex'

/** Inside a folder: its lists, one a generation, and a chain that names them all. */
export const historyFolder = 'ascmhl'
export const chainFile = 'ascmhl_chain.xml'

const signs = '123456789ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz'

/** A SHA-512 as these lists write it. */
export function writeC4(hex: string): string {
  let id = ''
  for (let number = BigInt(`0x${hex}`); number; number /= 58n) id = signs[Number(number % 58n)] + id
  return `c4${id.padStart(88, '1')}`
}

export const c4IdOf = async (bytes: BufferSource): Promise<string> =>
  writeC4(toHex(new Uint8Array(await crypto.subtle.digest('SHA-512', bytes))))

/** The generation by which a list's name begins; 0 for other files. */
export const generationOf = (name: string): number => Number(/^(\d{4,})_.*\.mhl$/i.exec(name)?.[1] ?? 0)

/** "0002_A001_2026-12-24_054000Z.mhl" */
export function nameOfGeneration(generation: number, folder: string, at: string): string {
  const [day = '', time = ''] = at.split('T')
  return `${String(generation).padStart(4, '0')}_${folder}_${day}_${time.slice(0, 8).replaceAll(':', '')}Z.mhl`
}

const emptyChain = [
  '<?xml version="1.0" encoding="UTF-8"?>',
  '<ascmhldirectory xmlns="urn:ASC:MHL:DIRECTORY:v2.0">',
  '</ascmhldirectory>',
].join('\n')

const escapeXml = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')

/** The chain with one more list. What others have written there stays as it is; null when it is no chain. */
export async function addToChain(chain: string | null, name: string, list: string): Promise<string | null> {
  const before = chain ?? emptyChain
  const end = /<\/((?:\w+:)?)ascmhldirectory\s*>\s*$/.exec(before)
  if (!end) return null
  const prefix = end[1] ?? ''
  const added = [
    `  <${prefix}hashlist sequencenr="${generationOf(name)}">`,
    `    <${prefix}path>${escapeXml(name)}</${prefix}path>`,
    `    <${prefix}c4>${await c4IdOf(new TextEncoder().encode(list))}</${prefix}c4>`,
    `  </${prefix}hashlist>`,
  ]
  return `${before.slice(0, end.index).trimEnd()}\n${added.join('\n')}\n${before.slice(end.index)}`
}
