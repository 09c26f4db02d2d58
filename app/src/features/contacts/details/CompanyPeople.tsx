import { useState } from 'react'
import { updateContact, useContacts } from '@/core/contacts'
import { isCompany, plainName, shownRole } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { Combobox, DeleteButton, Face } from '@/shared/components'
import { departmentColor } from '@/shared/components/departmentColor'
import './ContactProjects.css'

/** Who works at a company. The same link stands in their own details. */
export function CompanyPeople({ company, onOpen }: { company: Contact; onOpen: (id: string) => void }) {
  const { t } = useTranslation()
  const people = useContacts().filter((contact) => !isCompany(contact))
  const [addedCount, setAddedCount] = useState(0)
  const worksHere = (person: Contact) => plainName(person.company) === plainName(company.name)
  const members = people.filter(worksHere)
  return (
    <section className="contact-projects">
      <h3>{t('contacts.peopleHere', 'People there')}</h3>
      <ul>
        {members.map((person) => (
          <li key={person.id}>
            <Face name={person.name} src={person.photoUrl} color={departmentColor(person)} />
            <button type="button" className="clip" onClick={() => onOpen(person.id)}>
              {person.name}
            </button>
            <span className="secondary clip grow">{shownRole(person)}</span>
            <DeleteButton
              size="sm"
              label={t('contacts.leaveCompany', '{name} no longer works there', { name: person.name })}
              onDelete={() => updateContact(person.id, { company: '' })}
            />
          </li>
        ))}
      </ul>
      <Combobox
        key={addedCount} // The field is empty again for the next person.
        className="add"
        label={t('contacts.addPerson', 'Add somebody')}
        value={null}
        options={people
          .filter((person) => !worksHere(person))
          .map((person) => ({
            value: person.id,
            label: person.name,
            detail: person.company || shownRole(person),
          }))}
        onChange={(id) => {
          if (!id) return
          updateContact(id, { company: company.name })
          setAddedCount(addedCount + 1)
        }}
      />
    </section>
  )
}
