import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { parseUrl } from '@/shared/utils/parseUrl'

export type ScannedGear =
  { kind: 'item'; item: OwnedGearItem } | { kind: 'set'; set: GearSet } | { kind: 'not-found' }

/** The owned item or gear set that a label's code names; codes are addresses, of which only path and query count. */
export function findScannedGear(
  text: string,
  ownedGear: readonly OwnedGearItem[],
  gearSets: readonly GearSet[],
): ScannedGear {
  const address = parseUrl(text.trim(), 'https://label.invalid')
  const { pathname, searchParams } = address ?? { pathname: '', searchParams: new URLSearchParams() }
  const isScan = pathname === '/scan'
  const id = isScan ? searchParams.get('id') : pathname === '/owned-gear' ? searchParams.get('item') : null
  const type = isScan ? searchParams.get('type') : 'item'
  const set = type === 'set' && gearSets.find((candidate) => candidate.id === id)
  if (set) return { kind: 'set', set }
  // Without a camera a person types what stands on the label: a serial number.
  const serial = text.trim().toLowerCase()
  const hasSerial = ({ serial_numbers }: OwnedGearItem) =>
    Array.isArray(serial_numbers) &&
    serial_numbers.some((number) => typeof number === 'string' && number.trim().toLowerCase() === serial)
  const item = id
    ? type === 'item' && ownedGear.find((candidate) => candidate.id === id)
    : serial && ownedGear.find(hasSerial)
  return item ? { kind: 'item', item } : { kind: 'not-found' }
}
