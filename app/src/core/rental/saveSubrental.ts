import { plainEmail } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { contactUpdateOf } from '@/data/rental'
import { addContact, findContact, getContacts, updateContact } from '../contacts'
import { inOneStep } from '../records'
import { syncSubrentalGearToProject } from './projectMirror'
import { createSubrental, type SubrentalChanges, type SubrentalFields, updateSubrental } from './subrentals'

/** Somebody who rents, as a request or a form names them. */
export interface RenterContact
  extends Partial<Pick<Contact, 'id' | 'type' | 'customerType' | 'company' | 'linked_user_id'>> {
  name?: string
  email?: string
  phone?: string
  street?: string
  zip?: string
  city?: string
  country?: string
  vat_id?: string
}

/** The contact with this address, else a new one; null for somebody without name and address. */
function contactFor({ name = '', email = '', ...more }: RenterContact): string | null {
  const wanted = plainEmail(email)
  if (!wanted && !name.trim()) return null
  const known = wanted
    ? getContacts().find(({ merged, email: own, emails = [] }) => {
        return !merged && [own ?? '', ...emails].some((address) => plainEmail(address) === wanted)
      })
    : undefined
  return known?.id ?? addContact({ name: name.trim() || wanted, email: email.trim(), ...more }).id
}

interface SavedSubrental {
  /** Id of a sub-rental that is there already. */
  id?: string | undefined
  fields: SubrentalChanges
  /** A new contact for the renter, unless there is one with this address. */
  contact?: RenterContact | null
}

/** Saves a sub-rental with what its form knows of the renter: both, or neither. */
export function saveSubrental({ id, fields, contact }: SavedSubrental): RentalTransaction | undefined {
  let saved: RentalTransaction | undefined
  inOneStep(
    () => {
      const found = contact ? contactFor(contact) : null
      const renter = { ...fields, ...(found && { contact_id: found }) }
      const known = renter.contact_id ? findContact(renter.contact_id) : undefined
      saved = id ? updateSubrental(id, renter) : createSubrental(renter as SubrentalFields)
      const placed = saved && syncSubrentalGearToProject(saved)
      if (saved && placed?.size) {
        saved = updateSubrental(saved.id, {
          items: (saved.items ?? []).map((line) =>
            placed.has(line.id) ? { ...line, linked_from_project: true } : line,
          ),
        })
      }
      // What nobody touched in the form may be older than what the address book says by now.
      const update = known && contactUpdateOf(renter, known)
      if (known && update) updateContact(known.id, update)
    },
    { isAutomatic: true },
  )
  return saved
}
