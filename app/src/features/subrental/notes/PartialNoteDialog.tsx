import { useState } from 'react'
import { addPartialNote } from '@/core/rental'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import {
  countLineUnits,
  getDeliveredQuantities,
  getOutstandingQuantities,
  linesOf,
  type NoteKind,
} from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Checkbox, FormDialog, Stepper } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { toIsoDay } from '@/shared/utils/dates'
import './PartialNoteDialog.css'

/** How many units of each line another note may cover. */
export function unitsLeft(rental: RentalTransaction, kind: NoteKind): ReadonlyMap<string, number> {
  if (kind === 'return') return getOutstandingQuantities(rental)
  const delivered = getDeliveredQuantities(rental)
  return new Map(
    linesOf(rental).map((line) => [line.id, countLineUnits(line) - (delivered.get(line.id) ?? 0)]),
  )
}

interface PartialNoteDialogProps {
  rental: RentalTransaction
  kind: NoteKind
  onAdded: (noteId: string) => void
  onClose: () => void
}

/** What goes out later, or comes back earlier. Everything that is left is chosen at first. */
export function PartialNoteDialog({ rental, kind, onAdded, onClose }: PartialNoteDialogProps) {
  const { t } = useTranslation()
  const [left] = useState(() => unitsLeft(rental, kind))
  const lines = linesOf(rental).filter(({ id }) => (left.get(id) ?? 0) > 0)
  const [noteDate, setNoteDate] = useState(() => toIsoDay())
  const [chosen, setChosen] = useState<ReadonlyMap<string, number>>(
    () => new Map(lines.map(({ id }) => [id, left.get(id) ?? 1])),
  )
  const [isChanged, setIsChanged] = useState(false)
  const choose = (id: string, quantity: number) => {
    setIsChanged(true)
    setChosen(new Map([...chosen, [id, quantity]]))
  }
  const selection = [...chosen].filter(([, quantity]) => quantity > 0)
  const submit = () => {
    const itemSelection = selection.map(([itemId, quantity]) => ({ id: itemId, itemId, quantity }))
    onAdded(addPartialNote(rental.id, kind, { noteDate, itemSelection }))
    return true
  }
  return (
    <FormDialog
      title={
        kind === 'delivery'
          ? t('handover.addDelivery', 'Additional delivery')
          : t('handover.addReturn', 'Partial return')
      }
      form={{ isChanged, submit }}
      action={t('handover.addNote', 'Add note')}
      disabledReason={selection.length ? undefined : t('handover.nothingChosen', 'Choose at least one line.')}
      onClose={onClose}
    >
      <DayField
        label={t('handover.day', 'Day')}
        value={noteDate}
        onChange={(day) => {
          setIsChanged(true)
          setNoteDate(day)
        }}
      />
      <ul className="note-choice">
        {lines.map((line) => {
          const name = line.name?.trim() || t('subrentals.form.nameless', 'Without a name')
          const most = left.get(line.id) ?? 1
          const quantity = chosen.get(line.id) ?? 0
          return (
            <li key={line.id}>
              <Checkbox checked={quantity > 0} onChange={(isOn) => choose(line.id, isOn ? most : 0)}>
                {name}
              </Checkbox>
              {most > 1 && quantity > 0 && (
                <Stepper
                  aria-label={t('handover.unitsOf', 'Units of {name}', { name })}
                  value={quantity}
                  max={most}
                  onChange={(count) => choose(line.id, count)}
                />
              )}
            </li>
          )
        })}
      </ul>
    </FormDialog>
  )
}
