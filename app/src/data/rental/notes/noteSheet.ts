import { serialsOf } from '@/data/owned-gear'
import type { ReturnCondition } from '@/data/records/checklistTemplates'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type {
  DeliveryReturnNote,
  NoteRowCheck,
  RentalItemComponent,
  RentalTransaction,
  RentalTransactionItem,
} from '@/data/records/rentalTransactions'
import { attachGearComponents } from '../acceptedLines'
import { countLineUnits, gearIdOf, partsOfUnit, rowKeysByLine, serialsOfLine, unitIdsOf } from '../noteRows'
import { linesOf } from '../pricing'
import { asClosed, type NotedLater, notedLater } from './asClosed'
import { withFacts } from './noteFacts'
import { closedNotesOf, findNote, isDeliveryTold, type NoteRef } from './noteRef'
import { projectTransactionForNote, selectionSubset } from './partialNotes'

export interface NotePart extends RentalItemComponent {
  condition: ReturnCondition | undefined
}

export interface NoteUnit {
  id: string
  /** "" where it has none. */
  serial: string
  /** The unit itself comes first. */
  parts: NotePart[]
  /** The worst of its parts; undefined until somebody has looked at it. */
  condition: ReturnCondition | undefined
}

/** A line of a note, as screens and papers show it. */
export interface NoteRow {
  /** The key of the row's checks. */
  key: string
  item: RentalTransactionItem
  gearItem: OwnedGearItem | undefined
  /** All serial numbers of the item: any of them may be scanned. */
  serials: readonly string[]
  units: NoteUnit[]
  /** Units that another closed note covers. */
  before: number
  /** The whole line joined after the delivery: as far as anybody has noted, it never went out. */
  isUndelivered: boolean
  /** Units that joined the line after its delivery, and are not among its `units`. */
  leftOut: number
}

export interface NoteSheet {
  /** The sub-rental as it was when the note was closed. */
  rental: RentalTransaction
  note: DeliveryReturnNote
  isClosed: boolean
  rows: NoteRow[]
  /** The rows with those that joined after the delivery: these are on the return once somebody ticks them. */
  offered: NoteRow[]
  /** What the paper of a closed note doesn't say. */
  later: NotedLater
}

type Gear = ReadonlyMap<string, OwnedGearItem>

interface KnownUnits {
  ids: string[]
  serials: Record<string, string>
}

/** The units that closed notes cover, by line. */
export function coveredUnitsOf(
  rental: RentalTransaction,
  notes: readonly DeliveryReturnNote[],
): ReadonlyMap<string, KnownUnits> {
  const units = new Map<string, KnownUnits>()
  for (const note of notes) {
    const lines = note.coveredItems ?? (note.itemSelection ? selectionSubset(rental, note) : linesOf(rental))
    for (const line of lines) {
      const ids = note.coveredItems ? (line.unitIds ?? []) : unitIdsOf(line)
      const known = units.get(line.id) ?? { ids: [], serials: {} }
      units.set(line.id, {
        ids: [...new Set([...known.ids, ...ids])],
        serials: { ...known.serials, ...note.coveredRows?.[line.id]?.serials },
      })
    }
  }
  return units
}

const worstOf = (conditions: readonly (ReturnCondition | undefined)[]): ReturnCondition | undefined =>
  (['missing', 'damaged', 'ok'] as const).find((condition) => conditions.includes(condition))

function unitOf(item: RentalTransactionItem, check: NoteRowCheck, id: string, serial: string): NoteUnit {
  const noted = check.unitsByUnitId?.[id]?.componentsByCmpId ?? {}
  const parts = partsOfUnit(item).map((part) => ({ ...part, condition: noted[part.id]?.condition }))
  const own = worstOf(parts.map(({ condition }) => condition))
  return { id, serial, parts, condition: own ?? (check.isChecked ? (check.condition ?? 'ok') : undefined) }
}

/**
 * What a note covers and what is noted of it. A closed one stays as it was, whatever became of the lines. Gear that goes
 * out before anybody has accepted it has its parts on the note too. `away` has the serial numbers that others have, by item:
 * without them an open delivery note may name what isn't there.
 */
export function buildNoteSheet(
  stored: RentalTransaction,
  ref: NoteRef,
  gear: Gear,
  away?: ReadonlyMap<string, ReadonlySet<string>>,
): NoteSheet {
  const { kind, noteId } = ref
  const storedNote = findNote(stored, ref) ?? {}
  const note = asClosed(storedNote)
  const { checkedItems = {}, coveredItems, coveredRows = {} } = note
  const isClosed = !!note.finalizedAt
  const rental = isClosed ? stored : attachGearComponents(stored, 'active', gear)
  const all = linesOf(rental)
  const keys = rowKeysByLine(all)
  const whole = new Map(all.map((line) => [line.id, line]))
  const others = coveredUnitsOf(
    rental,
    closedNotesOf(rental, kind).filter((other) => other !== storedNote),
  )
  const out = kind === 'return' ? coveredUnitsOf(rental, closedNotesOf(rental, 'delivery')) : null
  const isCompared = kind === 'return' && isDeliveryTold(rental) && !noteId && !isClosed

  /** Units that are known to be in a line, as somebody has scanned them there. */
  const scannedIn = ({ id }: RentalTransactionItem): string[] => [
    ...Object.keys(checkedItems[keys.get(id) ?? id]?.unitsByUnitId ?? {}),
    ...Object.values({ ...out?.get(id)?.serials, ...others.get(id)?.serials }),
  ]

  const closedRow = (item: RentalTransactionItem): NoteRow => {
    const { key = keys.get(item.id) ?? item.id, serials = {} } = coveredRows[item.id] ?? {}
    const units = (item.unitIds ?? []).map((id) =>
      unitOf(item, checkedItems[key] ?? {}, id, serials[id] ?? ''),
    )
    const before = Math.max(0, countLineUnits(item) - units.length)
    const gearItem = gear.get(gearIdOf(item))
    return { key, item, gearItem, serials: [], units, before, isUndelivered: false, leftOut: 0 }
  }
  const openRow = (item: RentalTransactionItem): NoteRow => {
    const key = keys.get(item.id) ?? item.id
    const check = checkedItems[key] ?? {}
    const gearItem = gear.get(gearIdOf(item))
    const serials = gearItem ? serialsOf(gearItem) : []
    const full = whole.get(item.id) ?? item
    const count = countLineUnits(full)
    const delivered = out?.get(item.id)?.ids ?? []
    const known = [...new Set([...delivered, ...unitIdsOf(full)])].slice(0, count)
    const noted = new Set(Object.keys(check.unitsByUnitId ?? {}))
    const covered = new Set(others.get(item.id)?.ids)
    // A scanned unit that the line did not name takes the place of one that nobody has seen.
    const units = [...[...noted].filter((id) => !known.includes(id)).sort(), ...known]
    const free = units.filter((id) => !covered.has(id))
    const handedOver = isCompared ? Math.min(count, delivered.length) : count
    // Of a line that went out in part, the other units come back only where somebody finds them. Its box stands for the rest.
    const seen = new Set([...noted, ...(check.isChecked ? delivered : [])]).size
    const expected = handedOver ? Math.min(count, Math.max(handedOver, seen)) : count
    const before = noteId ? 0 : Math.min(expected, covered.size)
    const wanted = noteId ? countLineUnits(item) : expected - before
    const inTurn = [...free.filter((id) => noted.has(id)), ...free, ...(noteId ? units : [])]
    const chosen = new Set([...new Set(inTurn)].slice(0, wanted))
    const tickedAs = (id: string) => check.unitsByUnitId?.[id]?.serial
    const ticked = new Set(known.map(tickedAs))
    const labels = serialsOfLine(full, all, gearItem, away?.get(gearIdOf(full))).filter(
      (serial) => !ticked.has(serial),
    )
    const unnamed = known.filter((id) => !tickedAs(id))
    const isElsewhere = (serial: string) =>
      all.some(
        (line) => line !== full && gearIdOf(line) === gearIdOf(full) && scannedIn(line).includes(serial),
      )
    const serialOf = (id: string) => {
      const written =
        out?.get(item.id)?.serials[id] || serials.find((serial) => serial === id) || tickedAs(id)
      // A unit that its label only numbers has none.
      const label = id.startsWith('#') ? undefined : labels[unnamed.indexOf(id)]
      return written ?? (label && !isElsewhere(label) ? label : '')
    }
    return {
      key,
      item: expected < count ? { ...item, quantity: expected } : item,
      gearItem,
      serials,
      before,
      isUndelivered: !handedOver,
      leftOut: count - expected,
      units: units.filter((id) => chosen.has(id)).map((id) => unitOf(item, check, id, serialOf(id))),
    }
  }
  const lines = noteId ? (projectTransactionForNote(rental, kind, noteId)?.items ?? []) : all
  const allRows = isClosed && coveredItems ? coveredItems.map(closedRow) : lines.map(openRow)
  const offered = allRows.filter(({ units, before }) => units.length + before > 0)
  return {
    rental: isClosed ? withFacts(rental, note.coveredFacts) : rental,
    note,
    isClosed,
    later: notedLater(storedNote),
    offered,
    rows: offered.filter(
      ({ units, before, isUndelivered }) =>
        !isUndelivered || before > 0 || units.some(({ condition }) => condition),
    ),
  }
}

export interface NoteCounts {
  total: number
  checked: number
  damaged: number
  missing: number
}

/** Units; what came back earlier is checked. */
export function countNote({ rows }: NoteSheet): NoteCounts {
  const units = rows.flatMap((row) => row.units)
  const before = rows.reduce((sum, row) => sum + row.before, 0)
  const count = (condition: ReturnCondition) => units.filter((unit) => unit.condition === condition).length
  return {
    total: units.length + before,
    checked: units.filter(({ condition }) => condition).length + before,
    damaged: count('damaged'),
    missing: count('missing'),
  }
}
