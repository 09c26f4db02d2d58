import { useMemo, useState } from 'react'
import { useContacts } from '@/core/contacts'
import { useProject } from '@/core/projects'
import { type OfferedPerson, peopleToOffer, plainName } from '@/data/contacts'
import type { HandoverPerson } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { rankMatches } from '@/shared/utils/searchUtils'
import { Field } from './Field'
import { TextField } from './TextField'
import { TypeaheadInput } from './TypeaheadInput'

interface PersonFieldsProps {
  label: string
  placeholder?: string
  person: HandoverPerson | null | undefined
  /** The crew of this project is suggested first. */
  projectId: string | null | undefined
  onChange: (person: HandoverPerson | null) => void
}

const mostShown = 8

/** Who comes for gear or brings it: somebody of the crew, a contact, or any other name. */
export function PersonFields({ label, placeholder, person, projectId, onChange }: PersonFieldsProps) {
  const { t } = useTranslation()
  const contacts = useContacts()
  const project = useProject(projectId ?? '')
  const { crew, temporaryCrew } = project ?? {}
  const people = useMemo(
    () => peopleToOffer([...(crew ?? []), ...(temporaryCrew ?? [])], contacts),
    [crew, temporaryCrew, contacts],
  )
  // A field that holds a name offers others too, until somebody types.
  const [isTyping, setIsTyping] = useState(false)
  const { name = '', phone = '', email, company } = person ?? {}
  const fitting =
    isTyping && name.trim() ? rankMatches(people, name, (one) => [one.name, one.company]) : people
  const set = (next: HandoverPerson) => {
    const isEmpty = !next.name?.trim() && !next.phone?.trim()
    onChange(isEmpty ? null : next)
  }
  const rename = (text: string) => {
    setIsTyping(true)
    const isChosen = people.some((one) => plainName(one.name) === plainName(name) && one.phone === phone)
    // Somebody else is meant now: the number and address of the one who was chosen must not stay.
    set(isChosen ? { name: text } : { ...person, name: text })
  }
  return (
    <>
      <Field label={label} hint={[email, company].filter(Boolean).join(' · ')}>
        {(control) => (
          <TypeaheadInput
            {...control}
            placeholder={placeholder}
            value={name}
            suggestions={fitting
              .slice(0, mostShown)
              .map((one) => ({ ...one, detail: one.company || one.role }))}
            onChange={rename}
            onSelect={({ id: _, detail: __, ...chosen }: OfferedPerson & { detail: string }) => {
              setIsTyping(false)
              set(chosen)
            }}
            onBlur={() => setIsTyping(false)}
          />
        )}
      </Field>
      <TextField
        type="tel"
        label={t('subrentals.form.phone', 'Phone')}
        value={phone}
        onChange={(next) => set({ ...person, phone: next })}
      />
    </>
  )
}
