import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { NoteKind } from './noteRef'

export interface NoteParty {
  /** The name; empty leaves the line blank, to be written by hand. */
  name: string
  /** The renter, where somebody else signs. */
  onBehalfOf: string
}

/** Who picks the gear up, or brings it back. */
export function partyOf(
  { pickup_person, return_person, renter_name }: RentalTransaction,
  kind: NoteKind,
): NoteParty {
  const person = kind === 'delivery' ? pickup_person : return_person
  const renter = renter_name?.trim() ?? ''
  if (!person) return { name: renter, onBehalfOf: '' }
  const name = person.name?.trim() ?? ''
  return { name, onBehalfOf: name && name !== renter ? renter : '' }
}
