/*
 * Shows the notes of one kind as a row of choices, with buttons to add another note or to edit the
 * items. The main note comes first and has no id, the partial notes follow with theirs. Nothing is
 * remembered here: the caller holds the choice and decides, by passing a callback or undefined,
 * which buttons exist.
 */
import { Lock, Pencil, Plus } from 'lucide-react'
import type { DeliveryReturnNote, RentalTransaction } from '@/data/records/rentalTransactions'
import { findNote, type NoteKind, partialNotesOf, projectTransactionForNote } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button, Segmented } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import './NoteBar.css'

interface NoteBarProps {
  rental: RentalTransaction
  kind: NoteKind
  noteId: string | undefined
  onChoose: (noteId: string | undefined) => void
  /** Undefined where no gear is left for another note. */
  onAdd: (() => void) | undefined
  /** Nothing for a note that stays as it is. */
  onEditItems: (() => void) | undefined
}

/**
 * Stands for the main note in the choices, where undefined cannot be a value. It is turned back
 * into undefined before onChoose, so a partial note must not have this text as its id.
 */
const primary = 'primary'

/** Switches between the notes of one kind, once there are several. */
export function NoteBar({ rental, kind, noteId, onChoose, onAdd, onEditItems }: NoteBarProps) {
  const { t } = useTranslation()
  const notes = partialNotesOf(rental, kind)
  // Adds the lock to a label once that note is finalized. A main note that does not exist yet is
  // undefined and gets none.
  const locked = (text: string, note: DeliveryReturnNote | undefined) => (
    <span className="line">
      {text}
      {note?.finalizedAt && <Lock aria-label={t('handover.closed', 'Finalized')} />}
    </span>
  )
  // The main note is the first of the deliveries but the last of the returns, hence the two names.
  const first =
    kind === 'delivery'
      ? t('handover.initialDelivery', 'Initial delivery')
      : t('handover.finalReturn', 'Final return')
  return (
    <div className="note-bar">
      {notes.length > 0 && (
        <Segmented
          pills
          label={t('handover.notes', 'Notes')}
          value={noteId ?? primary}
          onChange={(value) => onChoose(value === primary ? undefined : value)}
          segments={[
            { value: primary, label: locked(first, findNote(rental, { kind })) },
            ...notes.map((note) => {
              // The counts come from the rental as this one note sees it. Without them the label
              // falls back to "0 of 0 lines" rather than failing.
              const { itemCount = 0, totalItemCount = 0 } =
                projectTransactionForNote(rental, kind, note.id)?.__partialNote ?? {}
              const lines = t('handover.linesOf', '{count} of {total} lines', {
                count: itemCount,
                total: totalItemCount,
              })
              return { value: note.id, label: locked(`${formatDate(note.noteDate)}, ${lines}`, note) }
            }),
          ]}
        />
      )}
      {onAdd && (
        <Button size="sm" icon={Plus} onClick={onAdd}>
          {kind === 'delivery'
            ? t('handover.addDelivery', 'Additional delivery')
            : t('handover.addReturn', 'Partial return')}
        </Button>
      )}
      {onEditItems && (
        <Button size="sm" icon={Pencil} onClick={onEditItems}>
          {t('handover.editItems', 'Edit items')}
        </Button>
      )}
    </div>
  )
}
