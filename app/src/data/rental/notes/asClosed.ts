import type { ReturnCondition } from '@/data/records/checklistTemplates'
import type { DeliveryReturnNote, NoteChecks, RentalTransaction } from '@/data/records/rentalTransactions'

/** A closed note says what it said then. One that an older version has closed says what is noted now. */
export function asClosed<T extends DeliveryReturnNote>(note: T): T {
  const { checkedItems, remarks = '' } = (note.finalizedAt && note.coveredFacts) || {}
  return checkedItems ? { ...note, checkedItems, notes: remarks } : note
}

/** What was noted of a closed note on a device that didn't know yet that it was closed. */
export interface NotedLater {
  findings: { rowKey: string; unitId: string; partId: string; condition: ReturnCondition }[]
  /** "" where they are the same. */
  remarks: string
}

const findingsOf = (checks: NoteChecks) =>
  Object.entries(checks).flatMap(([rowKey, { unitsByUnitId = {} }]) =>
    Object.entries(unitsByUnitId).flatMap(([unitId, { componentsByCmpId = {} }]) =>
      Object.entries(componentsByCmpId).map(([partId, { condition = 'ok' }]) => {
        return { rowKey, unitId, partId, condition }
      }),
    ),
  )

export function notedLater(note: DeliveryReturnNote): NotedLater {
  const closed = asClosed(note)
  if (closed === note) return { findings: [], remarks: '' }
  const now = findingsOf(note.checkedItems ?? {})
  const signed = findingsOf(closed.checkedItems ?? {})
  type Finding = (typeof now)[number]
  const find = (findings: Finding[], { rowKey, unitId, partId }: Finding) =>
    findings.find((one) => one.rowKey === rowKey && one.unitId === unitId && one.partId === partId)
  const changed = now.filter((finding) => (find(signed, finding)?.condition ?? 'ok') !== finding.condition)
  const takenBack = signed.filter((finding) => finding.condition !== 'ok' && !find(now, finding))
  const { notes = '' } = note
  return {
    findings: [...changed, ...takenBack.map((finding) => ({ ...finding, condition: 'ok' as const }))],
    remarks: notes.trim() === closed.notes?.trim() ? '' : notes.trim(),
  }
}

/** How many findings signed returns don't know of. */
export const countNotedLater = ({ returnNote, returnNotes = [] }: RentalTransaction): number =>
  [returnNote, ...returnNotes].flatMap((note) => (note ? notedLater(note).findings : [])).length
