import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { TranslatePlural } from '@/i18n'
import { fillPlaceholders } from '@/i18n/lookup'
import { getAppOrigin } from '@/shared/utils/getAppOrigin'
import { parseUrl } from '@/shared/utils/parseUrl'
import type { LibraryItem } from '@/types'
import { ownedGearTitle } from './ownedGear'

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

/** The address on the label of one unit among several, by its serial number or its place in the register. */
export const addressOfUnit = (url: string, serial: string, index: number): string =>
  `${url}&unit=${encodeURIComponent(serial || `#${index + 1}`)}`

/** Which unit a label is on; "" where it stands for the whole item. */
export const unitOnLabel = (scanned: string): string =>
  parseUrl(scanned.trim(), 'https://label.invalid')?.searchParams.get('unit') ?? ''

/** What a label shows. Its code is the address. */
export interface LabelTarget {
  url: string
  title: string
  subtitle: string
  qrDomId: string
}

interface ItemLabelOptions {
  /** What the library knows of it. */
  device?: Pick<LibraryItem, 'name' | 'brand'> | undefined
  /** Where phones find the application. */
  origin?: string
}

export function buildOwnedGearQrTarget(
  item: OwnedGearItem,
  { device, origin = getAppOrigin() }: ItemLabelOptions = {},
): LabelTarget | null {
  if (!item.id) return null
  const title = ownedGearTitle(item, device)
  const model = device?.name && device.name !== title ? device.name : item.model || ''
  const brand = device?.brand || item.manufacturer || ''
  const isBrandNamed = [title, model].some((name) => name.startsWith(brand))
  return {
    url: `${origin}/owned-gear?item=${encodeURIComponent(item.id)}`,
    title,
    subtitle: isBrandNamed ? model : `${brand} ${model}`.trim(),
    qrDomId: `qr-item-${item.id}`,
  }
}

const inEnglish: TranslatePlural = (_, count, { one, other }) =>
  fillPlaceholders(count === 1 ? one : other, { count })

/** A label names the set alone: whatever is added to it later, what was printed stays right. */
export function buildGearSetQrTarget(
  { id, name = '', items = [] }: GearSet,
  tPlural: TranslatePlural = inEnglish,
  origin = getAppOrigin(),
): LabelTarget | null {
  if (!id) return null
  return {
    url: `${origin}/scan?type=set&id=${encodeURIComponent(id)}`,
    title: name,
    subtitle: tPlural('gearSets.itemCount', items.length, { one: '{count} item', other: '{count} items' }),
    qrDomId: `qr-set-${id}`,
  }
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
