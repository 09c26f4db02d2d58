/*
 * Lets somebody choose cast members and passes their addresses on, as a mail draft or as text to
 * copy. The rows are built from the characters and the roster on each render; the state is only
 * who was unticked, the availability switch and the form of the list. The chosen rows follow from
 * these and feed the copied text, its preview and the mail address alike, so that the three agree.
 */
import { useState } from 'react'
import { useProject } from '@/core/projects'
import {
  buildCastEmailRows,
  buildCastMailtoUrl,
  type CastEmailFormat,
  type CastRoster,
  formatCastEmailList,
  longestMailto,
} from '@/data/preproduction/cast'
import type { Character } from '@/data/records/characters'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, CopyButton, Dialog, Segmented, ToggleSwitch } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { openMailProgram } from '@/shared/services/openMailProgram'
import { availabilityLabel } from './availabilityChip'
import './CastEmailDialog.css'

interface CastEmailDialogProps {
  projectId: string
  /** The characters that the list shows. */
  characters: readonly Character[]
  roster: CastRoster
  onClose: () => void
}

/** A mail to the cast, which nobody of them sees the others in. */
export function CastEmailDialog({ projectId, characters, roster, onClose }: CastEmailDialogProps) {
  const { t } = useTranslation()
  const { auth } = useAuthContext()
  const project = useProject(projectId)
  // The characters are parted into rows that can be written to and missing ones, who are only
  // named below the list.
  const { rows, missing } = buildCastEmailRows(characters, roster.byId)
  // Holds who was unticked, not who is ticked: at first everybody is chosen, and so is a row that
  // comes in while the dialog is open.
  const [left, setLeft] = useState<ReadonlySet<string>>(new Set())
  const [isOnlyFree, setIsOnlyFree] = useState(false)
  const [format, setFormat] = useState<CastEmailFormat>('emails')
  // The switch filters without changing left, so turning it off brings the earlier ticks back. It
  // drops UNAVAILABLE alone; rows with another status stay.
  const chosen = rows.filter(({ id, status }) => !left.has(id) && !(isOnlyFree && status === 'UNAVAILABLE'))
  const list = formatCastEmailList(chosen, format)
  // The subject is undefined while the project is not found, and selfAddress is undefined without
  // a user.
  const address = buildCastMailtoUrl(chosen, { subject: project?.name, selfAddress: auth.user?.email })
  // A length of exactly longestMailto still passes. Beyond it the draft button is disabled, while
  // the list can be copied at any length.
  const isTooLong = address.length > longestMailto
  const toggle = (id: string) =>
    setLeft((before) => {
      const next = new Set(before)
      // delete tells whether the id was there: if so, the row is ticked again, otherwise the id is
      // added. The copy is needed because React skips a state that is the same object.
      if (!next.delete(id)) next.add(id)
      return next
    })
  return (
    <Dialog
      isOpen
      width={560}
      title={t('cast.email.action', 'Email cast')}
      onClose={onClose}
      actions={
        <>
          <CopyButton text={list} label={t('cast.email.copy', 'Copy list')} />
          <Button
            variant="primary"
            onClick={() =>
              openMailProgram(
                address,
                chosen.map(({ email }) => email),
              )
            }
            disabledReason={
              isTooLong
                ? t('cast.email.tooLong', 'Too many people for a mail program. Copy the list instead.')
                : chosen.length
                  ? undefined
                  : t('cast.email.nobody', 'Nobody is chosen')
            }
          >
            {t('cast.email.open', 'Open email draft')}
          </Button>
        </>
      }
    >
      <div className="cast-email">
        {roster.counts.UNAVAILABLE > 0 && (
          <ToggleSwitch
            label={t('cast.email.onlyFree', 'Only those who can work')}
            checked={isOnlyFree}
            onChange={() => setIsOnlyFree(!isOnlyFree)}
          />
        )}
        <ul>
          {rows.map(({ id, name, actor, email }) => {
            const availability = roster.byId.get(id)
            return (
              <li key={id}>
                <Checkbox checked={chosen.some((row) => row.id === id)} onChange={() => toggle(id)}>
                  <b>{actor || name}</b> <span className="muted">{email}</span>
                </Checkbox>
                {roster.hasShootDates && availability && (
                  <small className="muted">{availabilityLabel(availability, t)}</small>
                )}
              </li>
            )
          })}
        </ul>
        {missing.length > 0 && (
          <p className="muted">
            {t('cast.email.missing', 'Without an address: {names}', {
              names: missing.map(({ name, actor }) => actor || name).join(', '),
            })}
          </p>
        )}
        <Segmented
          label={t('cast.email.format', 'Form of the list')}
          value={format}
          onChange={setFormat}
          segments={[
            { value: 'emails', label: t('cast.email.addresses', 'Addresses') },
            { value: 'named', label: t('cast.email.named', 'With names') },
            { value: 'csv', label: t('cast.email.csv', 'CSV') },
          ]}
        />
        {list && <pre>{list}</pre>}
      </div>
    </Dialog>
  )
}
