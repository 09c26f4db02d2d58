/*
 * Edits the people of a project in rows, first the regular crew and then the temporary one. Each
 * group has its own draft from `useCrewDraft`, and the rows send their changes to the draft they
 * came from. `CrewFields` holds what the rows share: the known people for suggestions, the list of
 * roles, and the id of the person whose dialog is open. Adding a row, by button or by Enter, also
 * moves the focus into it once it is rendered.
 */
import { SlidersHorizontal, UserPlus } from 'lucide-react'
import { type KeyboardEvent, memo, useEffect, useId, useMemo, useRef, useState } from 'react'
import { useContact } from '@/core/contacts'
import { rolesToOffer } from '@/data/collab'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { plainName } from '@/data/contacts'
import { useTranslation } from '@/i18n'
import {
  Badge,
  Button,
  DeleteButton,
  EmptyState,
  IconButton,
  TextField,
  TypeaheadInput,
} from '@/shared/components'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { classNames } from '@/shared/utils/classNames'
import { rankMatches } from '@/shared/utils/searchUtils'
import type { CrewMember } from '@/types'
import { ContactButton } from './ContactButton'
import { CrewDialog } from './CrewDialog'
import { useCrewDraft } from './useCrewDraft'
import { type KnownPerson, useKnownPeople } from './useKnownPeople'
import './CrewFields.css'

interface CrewFieldsProps {
  projectId: string
  /** The person to whom a link led. */
  highlightedId: string | null
}

/** Who works on the project and how to reach them: a row each, Enter opens the next one. */
export function CrewFields({ projectId, highlightedId }: CrewFieldsProps) {
  const { t, locale } = useTranslation()
  const { crew, add, edit, remove } = useCrewDraft(projectId)
  // A second draft for the temporary people. Their rows must use its `edit` and `remove`, as the
  // first draft is that of the regular crew.
  const temporary = useCrewDraft(projectId, 'temporaryCrew')
  // Null keeps the dialog without a person; it serves the rows of both groups.
  const [openId, setOpenId] = useState<string | null>(null)
  const people = useKnownPeople(projectId)
  // Roles already used by known people come together with the usual ones of the locale, without
  // blanks and duplicates.
  const roles = useMemo(
    () => [...new Set([...people.map(({ role }) => role).filter(Boolean), ...rolesToOffer(locale)])].sort(),
    [people, locale],
  )
  const rolesId = useId()
  // The id of a row that was just added and still waits for the focus.
  const newId = useRef<string>(null)
  const list = useRef<HTMLDivElement>(null)

  // Has no dependency list on purpose: the new row exists only after a later render, so each
  // render looks whether one is waiting.
  useEffect(() => {
    if (!newId.current) return
    // The attribute selector takes any id that has no quotes or backslashes, also one that starts
    // with a digit, which `#` would refuse. The first input of a row is the name.
    list.current?.querySelector<HTMLElement>(`[id="crew-row-${newId.current}"] input`)?.focus()
    // Cleared after one try, or each later render would pull the focus back into this row.
    newId.current = null
  })
  const addRow = () => {
    newId.current = add()
  }
  const handleKey = (event: KeyboardEvent) => {
    // An Enter that a field has already used, marked by `preventDefault`, opens no row. Buttons
    // keep their own Enter, since only inputs count.
    if (event.key !== 'Enter' || event.defaultPrevented || !(event.target instanceof HTMLInputElement)) return
    event.preventDefault()
    addRow()
  }
  // Shared by the button below the rows and the empty state, so both add in the same way.
  const adding = { label: t('project.crew.add', 'Add person'), icon: UserPlus, onClick: addRow }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: Enter in any of the fields bubbles up here
    <div className="crew" ref={list} onKeyDown={handleKey}>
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
          onEdit={edit}
          onRemove={remove}
          onOpen={setOpenId}
        />
      ))}
      {temporary.crew.map((member) => (
        <CrewRow
          key={member.id}
          member={member}
          people={people}
          rolesId={rolesId}
          isTemporary
          isHighlighted={member.id === highlightedId}
          onEdit={temporary.edit}
          onRemove={temporary.remove}
          onOpen={setOpenId}
        />
      ))}
      <datalist id={rolesId}>
        {roles.map((role) => (
          <option key={role} value={role} />
        ))}
      </datalist>
      {crew.length + temporary.crew.length ? (
        <Button icon={adding.icon} onClick={adding.onClick}>
          {adding.label}
        </Button>
      ) : (
        <EmptyState
          illustration="list"
          title={t('project.crew.emptyTitle', 'Nobody in the crew yet')}
          description={t(
            'project.crew.emptyText',
            'Call sheets, contracts and the calendar take names and numbers from here.',
          )}
          action={adding}
        />
      )}
      <CrewDialog projectId={projectId} memberId={openId} onClose={() => setOpenId(null)} />
    </div>
  )
}

interface CrewRowProps {
  member: CrewMember
  people: readonly KnownPerson[]
  /** The list of usual roles. */
  rolesId: string
  isHighlighted: boolean
  /** Booked for some days only. */
  isTemporary?: boolean
  /**
   * The callbacks take the id, so one function serves all rows of a group. A closure made for each
   * row would be new on each render and defeat `memo`.
   */
  onOpen: (id: string) => void
  onEdit: (id: string, fields: Partial<CrewMember>) => void
  onRemove: (id: string) => void
}

/** The same person under another name, such as a married one, keeps a word of it. */
const sharesWord = (a: string, b: string) => {
  // One word in common is enough: "Anna Berg" and "Anna Lind" share "Anna" and count as the same
  // person, "Anna Berg" and "Tom Lind" don't.
  const words = plainName(b).split(' ')
  return plainName(a)
    .split(' ')
    .some((word) => words.includes(word))
}

const CrewRow = memo(function CrewRow({
  member,
  people,
  rolesId,
  isHighlighted,
  isTemporary = false,
  onOpen,
  onEdit,
  onRemove,
}: CrewRowProps) {
  const { t } = useTranslation()
  const onChange = (fields: Partial<CrewMember>) => onEdit(member.id, fields)
  // The defaults keep the inputs controlled when a field is absent.
  const { name = '', role = '', phone = '', email = '' } = member
  const label = (field: string) => (name ? `${field}: ${name}` : field)
  // Suggestions are ranked only while this name has the focus, so the other rows don't search the
  // known people.
  const [isNaming, setIsNaming] = useState(false)
  const contact = useContact(member.contactId)
  const suggestions =
    isNaming && name.trim() ? rankMatches(people, name, (person) => [person.name]).slice(0, 6) : []
  // Once the name equals a suggestion exactly, the list is hidden, as there is nothing left to
  // choose.
  const isKnown = suggestions.some((person) => person.name === name)
  return (
    <CoEdited id={entityIds.crewMember(member.id)}>
      <div id={`crew-row-${member.id}`} className={classNames('crew-row', isHighlighted && 'is-highlighted')}>
        <TypeaheadInput
          aria-label={label(t('project.crew.name', 'Name'))}
          placeholder={t('project.crew.name', 'Name')}
          value={name}
          onFocus={() => setIsNaming(true)}
          onBlur={() => {
            setIsNaming(false)
            // Compared on leaving the field and not while typing, because a half-written name
            // would already cut the link. A name without a word of the contact's gives up the
            // link, but phone and e-mail stay.
            if (contact && !sharesWord(contact.name, name)) onChange({ contactId: '' })
          }}
          onChange={(next) => onChange({ name: next })}
          suggestions={isKnown ? [] : suggestions.map((person) => ({ ...person, detail: person.role }))}
          onSelect={(person) => {
            // Somebody else takes the place: the number of the one before must not stay.
            const isOther = Boolean(member.contactId) && person.contactId !== member.contactId
            // Without a link, or with the same contact, the choice only fills blanks: a phone
            // number already typed stays. If the member was linked to another contact, phone and
            // e-mail are replaced even when the chosen person has none. The role is kept in both
            // cases unless it is empty.
            onChange({
              name: person.name,
              role: role || person.role,
              phone: isOther ? person.phone : phone || person.phone,
              email: isOther ? person.email : email || person.email,
              contactId: person.contactId ?? '',
            })
          }}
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
        <span className="more">
          {isTemporary && <Badge tone="warning">{t('project.crew.temporary', 'TEMP')}</Badge>}
          <ContactButton member={member} onLinked={(contactId) => onChange({ contactId })} />
          <IconButton
            icon={SlidersHorizontal}
            label={t('project.crew.details', 'Days and rate: {name}', {
              name: name || t('project.crew.person', 'this person'),
            })}
            disabled={!name && !role && !phone && !email}
            onClick={() => onOpen(member.id)}
          />
        </span>
        <DeleteButton
          label={t('project.crew.remove', 'Remove {name}', {
            name: name || t('project.crew.person', 'this person'),
          })}
          onDelete={() => onRemove(member.id)}
        />
      </div>
    </CoEdited>
  )
})
