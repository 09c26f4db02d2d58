import type { DeliveryReturnNote, PartialNote, RentalTransaction } from '@/data/records/rentalTransactions'
import { isEqual } from '@/shared/utils/difference'

/** What closing a note writes. */
export const closingFields = [
  'finalizedAt',
  'finalizedBy',
  'coveredItems',
  'coveredRows',
  'coveredQuantities',
  'coveredFacts',
] as const

const signatures = [
  ['signatureData', 'signedAt'],
  ['houseSignatureData', 'houseSignedAt'],
] as const

export const signingFields = signatures.flat()

type Note = DeliveryReturnNote

const isClosedSince = (common: Note | undefined, { finalizedAt }: Note) =>
  !!finalizedAt && finalizedAt !== common?.finalizedAt

/** Of two closings the signed one counts, then the first: each device has to come to the same. */
const rankOf = ({ signatureData, houseSignatureData, finalizedAt, coveredFacts }: Note): string =>
  [signatureData ? 0 : 1, houseSignatureData ? 0 : 1, finalizedAt, JSON.stringify(coveredFacts)].join()

/** Whether both say the same, so that whoever has signed one has signed the other. */
const isSameWord = (note: Note, { checkedItems, notes }: Note) =>
  isEqual(note.checkedItems ?? {}, checkedItems ?? {}) && (note.notes ?? '') === (notes ?? '')

/** One of two versions of a note, with the lock and the signatures that count. */
function settle<T extends Note>(note: T, other: T | undefined, common: T | undefined): T {
  if (!other || rankOf(note) === rankOf(other)) return note
  const closings = [note, other].filter((version) => isClosedSince(common, version))
  const [closed] = closings.toSorted((a, b) => (rankOf(a) < rankOf(b) ? -1 : 1))
  if (!closed) return note
  const open = closed === note ? other : note
  const signed = signatures.flatMap((pair) => {
    const signer = !closed[pair[0]] && isSameWord(open, closed) ? open : closed
    return pair.map((field) => [field, signer[field]])
  })
  const stamp = [...closingFields.map((field) => [field, closed[field]]), ...signed]
  const settled = { ...note }
  for (const field of [...closingFields, ...signingFields]) delete settled[field]
  return { ...settled, ...Object.fromEntries(stamp.filter(([, value]) => value)) }
}

const settleAll = (
  notes: readonly PartialNote[],
  others: readonly PartialNote[] = [],
  common: readonly PartialNote[] = [],
) => {
  const find = (list: readonly PartialNote[], { id }: PartialNote) => list.find((note) => note.id === id)
  return notes.map((note) => settle(note, find(others, note), find(common, note)))
}

/**
 * Where one device closes a note while another goes on to fill it, or closes it too, the signatures stay with what they
 * were given for. What was noted besides is merged, and the closed note names it.
 */
export function keepNotesAsSigned(
  mine: RentalTransaction,
  theirs: RentalTransaction,
  common: RentalTransaction | undefined,
): [RentalTransaction, RentalTransaction] {
  const withNotes = (side: RentalTransaction, other: RentalTransaction): RentalTransaction => {
    const { deliveryNote, returnNote, deliveryNotes, returnNotes } = side
    return {
      ...side,
      ...(deliveryNote && { deliveryNote: settle(deliveryNote, other.deliveryNote, common?.deliveryNote) }),
      ...(returnNote && { returnNote: settle(returnNote, other.returnNote, common?.returnNote) }),
      ...(deliveryNotes && {
        deliveryNotes: settleAll(deliveryNotes, other.deliveryNotes, common?.deliveryNotes),
      }),
      ...(returnNotes && { returnNotes: settleAll(returnNotes, other.returnNotes, common?.returnNotes) }),
    }
  }
  return [withNotes(mine, theirs), withNotes(theirs, mine)]
}
