import { reachOfHouse } from '@/core/rental-houses'
import { type AddressBook, clientContactOf } from '@/data/contacts'
import type { PdfContact } from '@/data/pdf'
import { clientProvider, providerTypeLabel } from '@/data/projects'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import type { Translate } from '@/i18n'
import type { Project } from '@/types'
import type { Supplier } from './gearListPart'

interface Sources {
  project: Project
  contacts: AddressBook
  rentalHouses: readonly UserRentalHouse[]
  t: Translate
}

interface Reach {
  person?: string | undefined
  phone?: string | undefined
  email?: string | undefined
}

function reachOf({ key }: Supplier, { project, contacts, rentalHouses }: Sources): Reach | undefined {
  const id = key.slice(key.indexOf('_') + 1)
  if (key.startsWith('rental_')) {
    const house = rentalHouses.find((entry) => entry.id === id)
    if (!house) return undefined
    const { contact_person, phone, email } = reachOfHouse(house, contacts.find(house.contact_id))
    return { person: contact_person, phone, email }
  }
  if (key === clientProvider.type) {
    const client = clientContactOf(project, contacts)
    return { person: client?.name, phone: client?.phone, email: client?.email }
  }
  if (!key.startsWith('crew_')) return undefined
  const member = [...(project.crew ?? []), ...(project.temporaryCrew ?? [])].find((entry) => entry.id === id)
  const contact = contacts.find(member?.contactId) ?? contacts.find(id)
  return { phone: member?.phone || contact?.phone, email: member?.email || contact?.email }
}

/** Whom to ring at a provider; undefined where nobody is known. What is missing leaves no line. */
export function contactOf(supplier: Supplier, sources: Sources): PdfContact | undefined {
  const { person, phone, email } = reachOf(supplier, sources) ?? {}
  const lines = [person === supplier.name ? '' : person, phone, email].flatMap((line) => line?.trim() || [])
  const [kind] = supplier.key.split('_')
  const type = kind === 'crew' ? 'crewmember' : kind
  return lines.length ? { kind: providerTypeLabel(type, sources.t), name: supplier.name, lines } : undefined
}
