/*
 * Edits the crew of a project as rows of name, role, phone and e-mail. The draft hook holds the
 * rows and takes the changes, while people already known supply the suggestions for names and the
 * list of roles. A row reports changes upwards and keeps no state of its own. Adding a row, by
 * button or by Enter, leaves its id in a ref, and the effect after the next render moves the focus
 * there.
 */
import { UserPlus } from 'lucide-react'
import { type KeyboardEvent, useEffect, useId, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton, TextField, TypeaheadInput } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import { rankMatches } from '@/shared/utils/searchUtils'
import type { CrewMember } from '@/types'
import { useCrewDraft } from '../../../hooks/workspace/useCrewDraft'
import { type KnownPerson, useKnownPeople } from '../../../hooks/workspace/useKnownPeople'

interface CrewFieldsProps {
  projectId: string
  /** The person to whom a link led. */
  highlightedId: string | null
}

/** Who works on the project and how to reach them: a row each, Enter opens the next one. */
export function CrewFields({ projectId, highlightedId }: CrewFieldsProps) {
  const { t } = useTranslation()
  const { crew, add, edit, remove } = useCrewDraft(projectId)
  const people = useKnownPeople()
  // Each role once, without empty ones, sorted for the datalist that all rows share through its
  // id.
  const roles = [...new Set(people.map(({ role }) => role).filter(Boolean))].sort()
  const rolesId = useId()
  // A ref and not state: noting which row awaits the focus should not cause a render itself.
  const newId = useRef<string>(null)
  const list = useRef<HTMLDivElement>(null)

  // Runs after each render, as it has no dependency list, because the new input exists only once
  // its row is drawn. Clearing the id keeps later renders from pulling the focus back.
  useEffect(() => {
    if (!newId.current) return
    // Must match the id that CrewRow gives its element. The first input in the row is the name.
    list.current?.querySelector<HTMLElement>(`[id="crew-row-${newId.current}"] input`)?.focus()
    newId.current = null
  })
  const addRow = () => {
    newId.current = add()
  }
  const handleKey = (event: KeyboardEvent) => {
    // An Enter that a field has already used, say to pick a suggestion, arrives with its default
    // prevented and opens no row. Enter on a button is left alone too, so that it still presses
    // the button.
    if (event.key !== 'Enter' || event.defaultPrevented || !(event.target instanceof HTMLInputElement)) return
    event.preventDefault()
    addRow()
  }

  return (
    <div className="crew" ref={list}>
      {crew.length > 0 && (
        <div className="crew-row head muted desk" aria-hidden="true">
          <span>{t('project.crew.name', 'Name')}</span>
          <span>{t('project.crew.role', 'Role')}</span>
          <span>{t('project.crew.phone', 'Phone')}</span>
          <span>{t('project.crew.email', 'E-mail')}</span>
        </div>
      )}
      {crew.map((member) => (
        <CrewRow
          key={member.id}
          member={member}
          people={people}
          rolesId={rolesId}
          isHighlighted={member.id === highlightedId}
          onChange={(fields) => edit(member.id, fields)}
          onKeyDown={handleKey}
          onRemove={() => remove(member.id)}
        />
      ))}
      <datalist id={rolesId}>
        {roles.map((role) => (
          <option key={role} value={role} />
        ))}
      </datalist>
      <Button icon={UserPlus} onClick={addRow}>
        {t('project.crew.add', 'Add person')}
      </Button>
    </div>
  )
}

interface CrewRowProps {
  member: CrewMember
  people: readonly KnownPerson[]
  /** The list of usual roles. */
  rolesId: string
  isHighlighted: boolean
  /**
   * Carries only the fields that change, not the whole member.
   */
  onChange: (fields: Partial<CrewMember>) => void
  onKeyDown: (event: KeyboardEvent) => void
  onRemove: () => void
}

/**
 * One person. Picking a known one replaces the name but fills role, phone and e-mail only where
 * they are still empty, so typed details survive. The contact id is passed on only if that person
 * has one.
 */
function CrewRow({ member, people, rolesId, isHighlighted, onChange, onKeyDown, onRemove }: CrewRowProps) {
  const { t } = useTranslation()
  // Absent fields become empty strings, which keeps the inputs controlled.
  const { name = '', role = '', phone = '', email = '' } = member
  // Tells the same field of different rows apart for screen readers: "Phone: Kim" with a name,
  // "Phone" without.
  const label = (field: string) => (name ? `${field}: ${name}` : field)
  // A blank name suggests nobody; otherwise the six best matches are offered.
  const suggestions = name.trim() ? rankMatches(people, name, (person) => [person.name]).slice(0, 6) : []
  // Once the name equals one of the suggestions exactly, the list is withheld, so it does not stay
  // open after a pick.
  const isKnown = suggestions.some((person) => person.name === name)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: Enter in any of its fields bubbles up here
    <div
      id={`crew-row-${member.id}`}
      className={classNames('crew-row', isHighlighted && 'is-highlighted')}
      onKeyDown={onKeyDown}
    >
      <TypeaheadInput
        aria-label={label(t('project.crew.name', 'Name'))}
        placeholder={t('project.crew.name', 'Name')}
        value={name}
        onChange={(next) => onChange({ name: next })}
        suggestions={isKnown ? [] : suggestions.map((person) => ({ ...person, detail: person.role }))}
        onSelect={(person) =>
          onChange({
            name: person.name,
            role: role || person.role,
            phone: phone || person.phone,
            email: email || person.email,
            ...(person.contactId && { contactId: person.contactId }),
          })
        }
      />
      <TextField
        aria-label={label(t('project.crew.role', 'Role'))}
        placeholder={t('project.crew.rolePlaceholder', '1st AC')}
        value={role}
        onChange={(next) => onChange({ role: next })}
        list={rolesId}
        autoComplete="off"
      />
      <TextField
        type="tel"
        className="phone-number"
        aria-label={label(t('project.crew.phone', 'Phone'))}
        placeholder={t('project.crew.phone', 'Phone')}
        value={phone}
        onChange={(next) => onChange({ phone: next })}
        autoComplete="off"
      />
      <TextField
        type="email"
        className="email"
        aria-label={label(t('project.crew.email', 'E-mail'))}
        placeholder={t('project.crew.email', 'E-mail')}
        value={email}
        onChange={(next) => onChange({ email: next })}
        autoComplete="off"
      />
      <DeleteButton
        label={t('project.crew.remove', 'Remove {name}', {
          name: name || t('project.crew.person', 'this person'),
        })}
        onDelete={onRemove}
      />
    </div>
  )
}
