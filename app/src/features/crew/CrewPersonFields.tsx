import { useEffect, useMemo, useRef, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useContact } from '@/core/contacts'
import { useProject } from '@/core/projects'
import { allNamesOfRole, rolesToOffer } from '@/data/collab'
import { plainName, rolesOf } from '@/data/contacts'
import { useTranslation } from '@/i18n'
import { EnterLeadsOn, Field, SuggestField, TextField, TypeaheadInput } from '@/shared/components'
import { rankMatches } from '@/shared/utils/searchUtils'
import type { CrewMember } from '@/types'
import { type KnownPerson, useKnownPeople } from './useKnownPeople'

interface CrewPersonFieldsProps {
  projectId: string
  member: CrewMember
  /** Somebody who was just added: the name is typed next. */
  isNew: boolean
  onChange: (fields: Partial<CrewMember>) => void
  /** Enter in a field: this person is done. */
  onDone: () => void
}

/** The same person under another name, such as a married one, keeps a word of it. */
const sharesWord = (a: string, b: string) => {
  const words = plainName(b).split(' ')
  return plainName(a)
    .split(' ')
    .some((word) => words.includes(word))
}

/** What a row says of one person alone: whoever takes their place eats something else, and comes on other days. */
const ofPersonBefore = { dietary: undefined, unavailablePeriods: undefined } satisfies Partial<CrewMember>

/** Who somebody is and how to reach them. Known people bring their role and numbers along. */
export function CrewPersonFields({ projectId, member, isNew, onChange, onDone }: CrewPersonFieldsProps) {
  const { t, locale } = useTranslation()
  const { name = '', role = '', phone = '', email = '' } = member
  const people = useKnownPeople(projectId)
  const { canViewBudget } = useProjectAccess(projectId)
  const contact = useContact(member.contactId)
  const roles = useMemo(() => {
    const own = contact ? rolesOf(contact) : []
    const known = people.map((person) => person.role).filter(Boolean)
    return [...new Set([...own, ...rolesToOffer(locale), ...known])]
  }, [contact, people, locale])
  const [isNaming, setIsNaming] = useState(false)
  const nameField = useRef<HTMLInputElement>(null)
  const nameBefore = useRef(name)
  /** How to reach whoever was here: what is typed since belongs to the next one. */
  const reachBefore = useRef({ phone, email })
  useEffect(() => {
    if (isNew) nameField.current?.focus()
  }, [isNew])

  const project = useProject(projectId)
  // Of the contacts of colleagues a shared project knows the names.
  const linkedName =
    contact?.name ?? project?.embeddedContacts?.find(({ id }) => id === member.contactId)?.name
  const offered = () => {
    if (name.trim()) return rankMatches(people, name, (person) => [person.name])
    // Before anybody has typed, whoever is still missing here.
    const crew = [...(project?.crew ?? []), ...(project?.temporaryCrew ?? [])]
    const isHere = (person: KnownPerson) =>
      crew.some(
        (one) =>
          plainName(one.name) === plainName(person.name) ||
          (person.contactId !== undefined && one.contactId === person.contactId),
      )
    return people.filter((person) => !person.isFirm && !isHere(person))
  }
  const suggestions = isNaming ? offered().slice(0, 6) : []
  const isKnown = suggestions.some((person) => person.name === name)
  const finish = () => {
    onDone()
    return true
  }
  return (
    <EnterLeadsOn className="crew-fields" onEnter={finish}>
      <Field label={t('project.crew.name', 'Name')}>
        {(control) => (
          <TypeaheadInput
            {...control}
            ref={nameField}
            autoComplete="off"
            value={name}
            onFocus={() => {
              setIsNaming(true)
              nameBefore.current = name
            }}
            onBlur={() => {
              setIsNaming(false)
              if (!linkedName || sharesWord(linkedName, name)) return
              onChange({
                contactId: '',
                ...(name.trim() && {
                  ...ofPersonBefore,
                  phone: phone === reachBefore.current.phone ? '' : phone,
                  email: email === reachBefore.current.email ? '' : email,
                }),
              })
            }}
            onChange={(next) => onChange({ name: next })}
            suggestions={isKnown ? [] : suggestions.map((person) => ({ ...person, detail: person.role }))}
            onSelect={(person) => {
              // Somebody else takes the place: the number of the one before must not stay.
              const isOther = contact
                ? person.contactId !== contact.id
                : nameBefore.current.trim() !== '' && !sharesWord(nameBefore.current, person.name)
              const dayRate = isOther ? person.dayRate : member.dayRate || person.dayRate
              reachBefore.current = {
                phone: isOther ? person.phone : phone || person.phone,
                email: isOther ? person.email : email || person.email,
              }
              onChange({
                name: person.name,
                role: role || person.role,
                ...reachBefore.current,
                contactId: person.contactId ?? '',
                ...(canViewBudget && { dayRate: dayRate || undefined }),
                ...(isOther && ofPersonBefore),
              })
            }}
          />
        )}
      </Field>
      <SuggestField
        label={t('project.crew.role', 'Role')}
        placeholder={t('project.crew.rolePlaceholder', '1st AC')}
        value={role}
        options={roles}
        namesOf={allNamesOfRole}
        onChange={(next) => onChange({ role: next })}
      />
      <TextField
        type="tel"
        label={t('project.crew.phone', 'Phone')}
        value={phone}
        onChange={(next) => onChange({ phone: next })}
        autoComplete="off"
      />
      <TextField
        type="email"
        label={t('project.crew.email', 'Email')}
        value={email}
        onChange={(next) => onChange({ email: next })}
        autoComplete="off"
      />
    </EnterLeadsOn>
  )
}
