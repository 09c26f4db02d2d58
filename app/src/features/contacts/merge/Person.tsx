import { emailsOf, phonesOf, shownRole } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { Face } from '@/shared/components'
import { departmentColor } from '@/shared/components/departmentColor'
import './Person.css'

/** Whom a contact means, in a few lines. */
export const Person = ({ contact }: { contact: Contact }) => (
  <div className="merge-person">
    <Face name={contact.name} src={contact.photoUrl} color={departmentColor(contact)} />
    <div className="grow">
      <b className="wrap-anywhere">{contact.name}</b>
      {[shownRole(contact) || contact.company, phonesOf(contact)[0], emailsOf(contact)[0]]
        .filter(Boolean)
        .map((fact) => (
          <small key={fact}>{fact}</small>
        ))}
    </div>
  </div>
)
