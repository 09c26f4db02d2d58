import { countUnits } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { NoteRow, NoteUnit } from './noteSheet'
import { matchScanToNoteRow } from './scanning'

interface ScannedUnit {
  row: NoteRow
  serial: string | null
  unitId: string | null
  /** "extra": its line has all its units, and this one is none of them. */
  state: 'new' | 'ticked' | 'extra'
}

const isSatisfied = ({ units }: NoteRow) => units.every(({ condition }) => condition)

const unitOf = ({ units }: NoteRow, serial: string | null): NoteUnit | undefined =>
  serial
    ? units.find((unit) => unit.id === serial || unit.serial.toLowerCase() === serial.toLowerCase())
    : units[0]

/** A code without a unit says which one it is where there is only one. */
const hasUnit = (row: NoteRow, serial: string | null) =>
  serial
    ? !!unitOf(row, serial)
    : !!row.gearItem && countUnits(row.gearItem) === 1 && !!unitOf(row, serial)?.condition

/** The unit that the first known code stands for, so that a second look at it counts nothing twice. */
export function findScannedUnit(
  codes: readonly string[],
  rows: readonly NoteRow[],
  ownedGear: readonly OwnedGearItem[],
): ScannedUnit | null {
  const options = { ownedGear, isSatisfied, hasUnit }
  const match = codes.map((code) => matchScanToNoteRow(code, rows, options)).find(Boolean)
  if (!match) return null
  const { row, serial, lane } = match
  // All units of a line have its one bar code: each scan is the next of them.
  const next = lane === 'barcode' ? row.units.find(({ condition }) => !condition) : undefined
  const unit = next ?? unitOf(row, serial)
  const unitId = unit?.id ?? serial
  // Whatever is scanned is there, also where somebody has missed it before.
  const isFound = unit?.parts[0]?.condition === 'missing'
  const isOpen = !!unitId && !unit?.condition
  const isExtra = isOpen && !unit && row.units.length > 0 && isSatisfied(row)
  return {
    row,
    serial,
    unitId,
    state: isExtra ? 'extra' : isFound || (isOpen && !isSatisfied(row)) ? 'new' : 'ticked',
  }
}
