import { groupBy } from '@common/groupBy'
import type { Changes } from '@/data/changes'
import { countUnits } from '@/data/owned-gear'
import { ownedGear } from '@/data/records/ownedGear'
import {
  type DeliveryReturnNote,
  type NoteFacts,
  type PartialNote,
  type RentalTransaction,
  rentalTransactions,
} from '@/data/records/rentalTransactions'
import {
  applyPartialNotePatch,
  buildNoteSheet,
  closingStamp,
  countLineUnits,
  findNote,
  gearIdOf,
  isBeforeHandover,
  type NoteKind,
  type NoteRef,
  type NoteRow,
  type NoteSheet,
  nextStepOf,
  reopened,
  serialsAtOthers,
  summarizeAllReturnConditions,
  withPartCondition,
} from '@/data/rental'
import { generateId } from '@/shared/utils/generateId'
import { placeLine } from '@/shared/utils/placeLine'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { changeWearLog } from '../owned-gear'
import {
  asReported,
  type FoundDamage,
  projectWearId,
  returnSeverities,
  takeBackCondition,
  withoutReported,
} from '../owned-gear/returns'
import { getRecord, getRecords, inOneStep, updateRecord } from '../records'
import { lenderOf } from './lender'
import { updateSubrental } from './subrentals'

const apart = { isAutomatic: true }

/** Changes a note as it is at that moment: another phone may have filled it meanwhile. */
export const changeNote = (
  id: string,
  ref: NoteRef,
  change: (note: DeliveryReturnNote, rental: RentalTransaction) => DeliveryReturnNote,
): RentalTransaction | undefined =>
  updateRecord(
    rentalTransactions,
    id,
    (rental): RentalTransaction => {
      const note = findNote(rental, ref)
      const changed = change(note ?? {}, rental)
      if (changed === note) return rental
      if (!ref.noteId)
        return { ...rental, [ref.kind === 'delivery' ? 'deliveryNote' : 'returnNote']: changed }
      const field = ref.kind === 'delivery' ? 'deliveryNotes' : 'returnNotes'
      const notes = (rental[field] ?? []).map((one) =>
        one.id === ref.noteId ? { ...changed, id: one.id } : one,
      )
      return { ...rental, [field]: notes }
    },
    apart,
  )

/**
 * Adds a unit that goes out, or comes back, beyond what its line has: from now on the line has it, and so has a partial
 * note that covers a part of the line. Answers what `takeBack` undoes.
 */
export const addUnitToNote = (id: string, ref: NoteRef, { row, unitId }: { row: NoteRow; unitId: string }) =>
  inOneStep(() => {
    const lineId = row.item.id
    const { items = [] } = getRecord(rentalTransactions, id) ?? {}
    updateSubrental(id, {
      items: items.map((line) =>
        // One that joined the line after its delivery is in its quantity already.
        line.id === lineId && !row.leftOut ? { ...line, quantity: countLineUnits(line) + 1 } : line,
      ),
    })
    changeNote(id, ref, (note) => ({
      ...note,
      ...(note.itemSelection && {
        itemSelection: note.itemSelection.map((entry) =>
          entry.itemId === lineId ? { ...entry, quantity: entry.quantity + 1 } : entry,
        ),
      }),
      checkedItems: withPartCondition(note.checkedItems, row, { unitId, condition: 'ok' }),
    }))
  }, apart)

/** Answers the id of the new note. */
export function addPartialNote(
  id: string,
  kind: NoteKind,
  fields: Pick<PartialNote, 'noteDate' | 'itemSelection'>,
): string {
  const noteId = generateId()
  const patch = { ...fields, id: noteId, createdAt: nowIso() }
  updateRecord(
    rentalTransactions,
    id,
    (rental): RentalTransaction => applyPartialNotePatch(rental, { kind, noteId, patch }),
    apart,
  )
  return noteId
}

export const deletePartialNote = (id: string, kind: NoteKind, noteId: string) =>
  inOneStep(() => {
    updateRecord(
      rentalTransactions,
      id,
      (rental): RentalTransaction => applyPartialNotePatch(rental, { kind, noteId, patch: null }),
      apart,
    )
  }, apart)

const gearById = () => new Map(getRecords(ownedGear).map((item) => [item.id, item]))

/** It follows from the unit, so that no dent stands twice in the log of an item. */
const wearIdOf = (rentalId: string, ...place: [lineId: string, unitId: string, partId: string]) =>
  stableId([rentalId, ...place].join(':'))

/** What a return writes into the log of each item. */
function wearOf(rental: RentalTransaction, ref: NoteRef) {
  return buildNoteSheet(rental, ref, gearById()).rows.flatMap(({ item, units }) =>
    units.flatMap(({ id: unitId, serial, parts }) =>
      parts.flatMap(({ id: partId, name, condition }, index) => {
        if (condition !== 'damaged' && condition !== 'missing') return []
        const entry = {
          id: wearIdOf(rental.id, item.id, unitId, partId),
          date: nowIso(),
          severity: returnSeverities[condition],
          description: [rental.renter_name || rental.name, serial].filter(Boolean).join(', '),
          componentId: index ? partId : null,
          ...(index && { cachedComponentName: name }),
          source: { kind: 'return' as const, transactionId: rental.id, itemId: item.id, unitId },
        }
        return [{ gearId: gearIdOf(item), condition, entry, unitId, serial }]
      }),
    ),
  )
}

/** Names one return, for what follows from it. */
export const returnIdOf = (id: string, { noteId = '' }: NoteRef): string => `${id} ${noteId}`.trim()

/**
 * Own items that a return has found broken, or not at all, by the worst of their parts. Of several units each is named
 * that has a serial number; the others are counted.
 */
export function damagedGearOf(id: string, ref: NoteRef): FoundDamage[] {
  const rental = getRecord(rentalTransactions, id)
  const found = new Map<string, FoundDamage>()
  for (const { gearId, condition, entry, unitId, serial } of rental ? wearOf(rental, ref) : []) {
    const item = getRecord(ownedGear, gearId)
    if (!item) continue
    const isOneOfSeveral = countUnits(item) > 1 || !!item.units_apart?.length
    const key = isOneOfSeveral ? `${gearId} ${unitId}` : gearId
    if (found.get(key)?.condition === 'missing') continue
    const unit = isOneOfSeveral && { unit: { serial, logId: unitId } }
    // An item that lacks one of its parts is back all the same.
    found.set(key, { gearId, condition: entry.componentId ? 'damaged' : condition, ...unit })
  }
  const named = [...found.values()].filter(({ unit }) => !unit || unit.serial)
  const counted = groupBy(
    [...found.values()].filter(({ unit }) => unit && !unit.serial),
    ({ gearId, condition }) => `${gearId} ${condition}`,
  )
  return withoutReported(id, [
    ...named,
    ...[...counted.values()].flatMap(([first, ...others]): FoundDamage[] =>
      first ? [{ gearId: first.gearId, condition: first.condition, count: others.length + 1 }] : [],
    ),
  ])
}

/** Whoever lends the gear, as the papers of its handover name them. */
export function noteOwner(rental: RentalTransaction): NonNullable<NoteFacts['owner']> {
  const { name, street, postalCode, city, countryCode, phone, email } = lenderOf(rental)
  const lines = [street, placeLine({ postalCode, city, countryCode }), phone, email]
  return { name, lines: lines.flatMap((line) => line?.trim() || []) }
}

/** What closing a note keeps of it, and of its two sides. */
function stampOf(sheet: NoteSheet): Partial<DeliveryReturnNote> {
  const stamp = closingStamp(sheet)
  return { ...stamp, coveredFacts: { ...stamp.coveredFacts, owner: noteOwner(sheet.rental) } }
}

/**
 * Closes a note: it and its paper stay as they are. Whoever hands over gear has agreed to lend it, so the rental is
 * active then. A return writes what is broken into the log of each item. After the final one the rental is returned,
 * unless something was broken or missing: people say when that is settled. Answers what `takeBack` undoes.
 */
export const closeNote = (id: string, ref: NoteRef, userId: string | undefined): Changes =>
  inOneStep(() => {
    const closed = changeNote(id, ref, (note, rental) =>
      note.finalizedAt
        ? note
        : {
            ...note,
            ...stampOf(
              buildNoteSheet(
                rental,
                ref,
                gearById(),
                serialsAtOthers(rental, getRecords(rentalTransactions)),
              ),
            ),
            finalizedAt: nowIso(),
            ...(userId && { finalizedBy: userId }),
          },
    )
    if (!closed) return
    if (ref.kind === 'return') {
      const { linked_project_id: projectId } = closed
      for (const { gearId, entry } of wearOf(closed, ref)) {
        // The return checklist of the same project may have noted it before, without its unit.
        const known = projectId ? [projectWearId(projectId, gearId)] : []
        changeWearLog(gearId, { add: [asReported(gearId, entry)], takeBack: known })
      }
      const isSettled = !ref.noteId && !summarizeAllReturnConditions(closed).hasIssues
      if (isSettled && nextStepOf(closed) === 'returned') updateSubrental(id, { status: 'returned' })
    } else if (isBeforeHandover(closed.status)) updateSubrental(id, { status: 'active' })
  }, apart)

/** Opens a note again. Its signatures go, and so does what it wrote into logs. Without its final return, gear is still out. */
export function reopenNote(id: string, ref: NoteRef): void {
  const rental = getRecord(rentalTransactions, id)
  if (!rental) return
  inOneStep(() => {
    if (ref.kind === 'return') {
      // Another device may have closed it, too, and found something that this note doesn't say.
      const covered = buildNoteSheet(rental, ref, gearById()).rows.map(({ item, units }) => ({
        gearId: gearIdOf(item),
        wear: units.flatMap((unit) => unit.parts.map((part) => wearIdOf(id, item.id, unit.id, part.id))),
      }))
      for (const { gearId, wear } of covered) changeWearLog(gearId, { takeBack: wear })
      takeBackCondition(returnIdOf(id, ref), [...wearOf(rental, ref), ...covered])
    }
    changeNote(id, ref, reopened)
    if (ref.kind === 'return' && !ref.noteId && rental.status === 'returned')
      updateSubrental(id, { status: 'active' })
  }, apart)
}
