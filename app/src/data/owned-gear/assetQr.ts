import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { parseUrl } from '@/shared/utils/parseUrl'

export type ParsedAssetQr = { kind: 'item' | 'set'; id: string } | { kind: 'unknown' }

const itemPrefix = 'kvr:item:'
const unknown: ParsedAssetQr = { kind: 'unknown' }
const codeOf = (kind: 'item' | 'set', id: string | null): ParsedAssetQr => (id ? { kind, id } : unknown)

/** What a label's code stands for. Codes are addresses, of which only path and query count. */
export function parseAssetQr(scanned: unknown): ParsedAssetQr {
  const text = typeof scanned === 'string' ? scanned.trim() : ''
  if (text.startsWith(itemPrefix)) return codeOf('item', text.slice(itemPrefix.length))
  const address = text ? parseUrl(text, 'https://label.invalid') : null
  const query = address?.searchParams
  if (!query) return unknown
  if (address.pathname === '/owned-gear') return codeOf('item', query.get('item'))
  const type = query.get('type')
  if (address.pathname !== '/scan' || (type !== 'item' && type !== 'set')) return unknown
  return codeOf(type, query.get('id'))
}

export type ResolvedAssetQr =
  | { kind: 'item'; item: OwnedGearItem }
  | { kind: 'set'; set: GearSet }
  | { kind: 'not_shared' }
  | { kind: 'not_found' }

interface AssetQrScope {
  parsed: ParsedAssetQr | null | undefined
  /** What the project can use: own gear, and what connections share. */
  effectiveOwnedGear: readonly (OwnedGearItem & { _originalOwnedGearId?: string })[]
  effectiveGearSets: readonly GearSet[]
  /** Sets of the project's owner that whoever scans may not see. */
  unsharedOwnerSetIds?: readonly string[]
}

/** The copy of a set that a connection shares is called "shared:CONNECTION:SET". */
const originalSetId = (id: string) => /^shared:[^:]*:(.+)$/.exec(id)?.[1] ?? id

export function resolveAssetQr({
  parsed,
  effectiveOwnedGear,
  effectiveGearSets,
  unsharedOwnerSetIds = [],
}: AssetQrScope): ResolvedAssetQr {
  if (parsed?.kind === 'item') {
    const { id } = parsed
    const item = effectiveOwnedGear.find((gear) => gear.id === id || gear._originalOwnedGearId === id)
    if (item) return { kind: 'item', item }
  }
  if (parsed?.kind === 'set') {
    const { id } = parsed
    const set = effectiveGearSets.find((known) => known.id === id || originalSetId(known.id) === id)
    if (set) return { kind: 'set', set }
    if (unsharedOwnerSetIds.includes(id)) return { kind: 'not_shared' }
  }
  return { kind: 'not_found' }
}
