import { parseAssetQr, resolveAssetQr, unitOnLabel } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransactionItem } from '@/data/records/rentalTransactions'

/** A row of a note, as scanned codes find it. */
export interface NoteScanRow {
  item: Pick<RentalTransactionItem, 'gear_id' | 'barcode'> & { itemId?: string }
  gearItem?: Pick<OwnedGearItem, 'id'> | undefined
  serials: readonly string[]
}

export interface ScanMatch<Row extends NoteScanRow = NoteScanRow> {
  row: Row
  lane: 'serial' | 'gear' | 'barcode'
  /** The serial number as the register writes it, or "#3" on the label of a third unit without one. */
  serial: string | null
}

interface ScanOptions<Row> {
  ownedGear: readonly OwnedGearItem[]
  /** Whether a row has all its units. */
  isSatisfied: (row: Row) => boolean
  /** Whether a row has this unit: then it is in no other row of the same item. */
  hasUnit?: (row: Row, serial: string | null) => boolean
}

const plain = (code: unknown) => (typeof code === 'string' ? code.trim().toLowerCase() : '')

/** Which row a code stands for: by serial number, else by the item it names, else by the line's own bar code. */
export function matchScanToNoteRow<Row extends NoteScanRow>(
  code: unknown,
  rows: readonly Row[],
  { ownedGear, isSatisfied, hasUnit }: ScanOptions<Row>,
): ScanMatch<Row> | null {
  const wanted = plain(code)
  if (!wanted || !rows.length) return null
  const choose = (lane: ScanMatch['lane'], found: { row: Row; serial: string | null }[]) => {
    // Many things have one bar code, so that doesn't say which unit it is on.
    const known = lane === 'barcode' ? undefined : found.find(({ row, serial }) => hasUnit?.(row, serial))
    const match = known ?? found.find(({ row }) => !isSatisfied(row)) ?? found[0]
    return match && { ...match, lane }
  }
  const bySerial = rows.flatMap((row) => {
    const serial = row.serials.find((known) => plain(known) === wanted)
    return serial === undefined ? [] : [{ row, serial }]
  })
  const named = resolveAssetQr({
    parsed: parseAssetQr(code),
    effectiveOwnedGear: ownedGear,
    effectiveGearSets: [],
  })
  const tagged = ownedGear.find(({ asset_tag }) => plain(asset_tag) === wanted)
  const id = named.kind === 'item' ? named.item.id : tagged?.id
  const unit = named.kind === 'item' ? unitOnLabel(String(code)) : ''
  const having = (isIt: (row: Row) => boolean) =>
    rows.filter(isIt).map((row) => ({
      row,
      serial: row.serials.find((known) => plain(known) === plain(unit)) ?? (unit || null),
    }))
  return (
    choose('serial', bySerial) ??
    choose(
      'gear',
      id ? having(({ item, gearItem }) => [item.gear_id, item.itemId, gearItem?.id].includes(id)) : [],
    ) ??
    choose(
      'barcode',
      having(({ item }) => plain(item.barcode) === wanted),
    ) ??
    null
  )
}

/** The serial numbers that stand for a line: the chosen ones that there are, else the first. */
export function selectSerials(chosen: unknown, available: unknown, quantity: unknown): string[] {
  const count = Math.max(0, Math.floor(Number(quantity)) || 0)
  const there: string[] = Array.isArray(available) ? available : []
  const kept = Array.isArray(chosen) ? chosen.filter((serial) => there.includes(serial)).slice(0, count) : []
  return kept.length ? kept : there.slice(0, count)
}
