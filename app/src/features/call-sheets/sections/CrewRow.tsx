/*
 * Draws one line for a person on a call sheet: who it is, the status of the day, and personal
 * times and a note. People who are off get a shorter line with a button to bring them back. Both
 * report changes by the person's id and hold no state, so the section above decides where a status
 * or a time is written. Both use the same words for a status.
 */
import { Ellipsis, Phone } from 'lucide-react'
import { use } from 'react'
import { crewName, type SheetPerson } from '@/data/call-sheets'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import type { PersonalCall } from '@/data/records/project-sections/callSheets'
import { type CrewDayStatus, crewDayStatuses } from '@/data/records/project-sections/crewSchedule'
import { type Translate, useTranslation } from '@/i18n'
import { Badge, Button, IconButton, Menu, Status, TextField, TimeInput } from '@/shared/components'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { ReadOnly } from '@/shared/contexts/readOnly'
import type { CrewMember } from '@/types'
import './CrewRow.css'

/**
 * There is no default on purpose of the types: with strict null checks, a status added to the type
 * without a word here fails to compile.
 */
const statusWord = (status: CrewDayStatus, t: Translate): string => {
  switch (status) {
    case 'tentative':
      return t('callSheet.crew.tentative', 'Tentative')
    case 'off':
      return t('callSheet.crew.off', 'Off')
    case 'unavailable':
      return t('callSheet.crew.unavailable', 'Unavailable')
    case 'confirmed':
      return t('callSheet.crew.confirmed', 'Confirmed')
  }
}

interface CrewRowProps {
  member: SheetPerson
  /** When everybody comes and goes. */
  usual: { crewCall: string; wrap: string }
  /**
   * What was written for this person alone. Undefined until there is something.
   */
  own: PersonalCall | undefined
  isKey: boolean
  onStatus: (id: string, status: CrewDayStatus) => void
  /**
   * Gets just the field that changed, such as a wrap time without the call time, so the receiver
   * has to merge it into what is there.
   */
  onCall: (id: string, fields: PersonalCall) => void
  /**
   * The button goes along because the menu is opened by the parent, which needs an element to
   * anchor it to.
   */
  onMenu: (id: string, button: Element) => void
}

export function CrewRow({ member, usual, own, isKey, onStatus, onCall, onMenu }: CrewRowProps) {
  const { t } = useTranslation()
  const { id, role, status, isTemporary } = member
  const name = crewName(member.name, t)
  // Tentative is the one status with a half mark. The same element serves as plain text for
  // readers and as the face of the menu button.
  const statusMark = <Status level={status === 'tentative' ? 'half' : 'full'}>{statusWord(status, t)}</Status>
  const isReadOnly = use(ReadOnly)
  // Puts the name behind the field, as in "Call: Marta", so that the same inputs in many rows can
  // be told apart by a screen reader.
  const label = (field: string) => `${field}: ${name}`
  // The inputs hold personal values alone, and what applies otherwise is a placeholder. With no
  // own time, a call of 06:30 on the member is shown before the crew call of 07:00, and emptying
  // the field brings it back into view. For the wrap the usual time is the one fallback. Temporary
  // people get a badge in place of the status menu, even for readers who may edit.
  return (
    <li>
      <CoEdited id={entityIds.crewMember(id)}>
        <div className="crew-of-sheet">
          <span className="who">
            <b className="clip">{name}</b>
            <span className="muted clip">{role}</span>
            {isKey && <Phone aria-label={t('callSheet.crew.isKey', 'Key contact')} />}
          </span>
          {isTemporary ? (
            <Badge tone="warning">{t('callSheet.crew.temp', 'TEMP')}</Badge>
          ) : isReadOnly ? (
            statusMark
          ) : (
            <Menu
              trigger={
                <button
                  type="button"
                  className="ui-button quiet sm"
                  aria-label={`${label(t('callSheet.crew.status', 'Status'))}, ${statusWord(status, t)}`}
                >
                  {statusMark}
                </button>
              }
              items={crewDayStatuses.map((next) => ({
                label: statusWord(next, t),
                checked: next === status,
                closes: true,
                // Choosing the status that is already set is reported too.
                onSelect: () => onStatus(id, next),
              }))}
            />
          )}
          <TimeInput
            aria-label={label(t('callSheet.times.call', 'Call'))}
            value={own?.callTime ?? ''}
            placeholder={member.callTime || usual.crewCall || undefined}
            onChange={(callTime) => onCall(id, { callTime })}
          />
          <TimeInput
            aria-label={label(t('callSheet.times.wrap', 'Wrap'))}
            value={own?.wrapTime ?? ''}
            placeholder={usual.wrap || undefined}
            onChange={(wrapTime) => onCall(id, { wrapTime })}
          />
          <TextField
            className="note"
            aria-label={label(t('callSheet.crew.note', 'Note'))}
            placeholder={t('callSheet.crew.note', 'Note')}
            value={own?.note ?? ''}
            onChange={(note) => onCall(id, { note })}
            autoComplete="off"
          />
          <IconButton
            data-edits
            icon={Ellipsis}
            size="sm"
            label={t('callSheet.crew.more', 'More about {name}', { name })}
            onClick={({ currentTarget }) => onMenu(id, currentTarget)}
          />
        </div>
      </CoEdited>
    </li>
  )
}

/**
 * Takes a member of the project, not a person of the sheet: whoever is off is listed from the
 * project's crew.
 */
interface OffRowProps {
  member: CrewMember
  status: CrewDayStatus
  onStatus: (id: string, status: CrewDayStatus) => void
}

/**
 * Bringing somebody back sets the status to confirmed, whichever kind of absence it was. A member
 * without a name gets an empty one, so the label can still be built.
 */
export function OffRow({ member: { id, name = '', role }, status, onStatus }: OffRowProps) {
  const { t } = useTranslation()
  return (
    <li className="crew-of-sheet is-off">
      <span className="who">
        <span className="clip">{name}</span>
        <span className="muted clip">{role}</span>
      </span>
      <Status level="struck">{statusWord(status, t)}</Status>
      <Button
        data-edits
        variant="quiet"
        size="sm"
        aria-label={t('callSheet.crew.bringBackName', 'Works that day: {name}', { name })}
        onClick={() => onStatus(id, 'confirmed')}
      >
        {t('callSheet.crew.bringBack', 'Works that day')}
      </Button>
    </li>
  )
}
