/*
 * Lets the user correct what a delivery note lists before it gets its number. Two pieces of local
 * state sit on top of the note: the lines left out and the counts typed in. Nothing is written
 * while the user edits; on agreement, FinalizeDialog calls run, which stores the kept lines with
 * their counts and then asks for the number.
 */
import { Undo2, X } from 'lucide-react'
import { useState } from 'react'
import { finalizeDeliveryNote, setDeliveredLines } from '@/core/order-papers'
import { namesWork } from '@/data/collab/namesWork'
import type { DeliveryLine, DeliveryNote } from '@/data/records/deliveryNotes'
import { useTranslation } from '@/i18n'
import { IconButton, NumberInput } from '@/shared/components'
import { formatQuantity } from '@/shared/utils/quantity'
import { FinalizeDialog } from './FinalizeDialog'
import './FinalizeNote.css'

/** The last moment to say what really went out: the customer signs it. */
export function FinalizeNote({ note, onClose }: { note: DeliveryNote; onClose: () => void }) {
  const { t, locale } = useTranslation()
  const { id, customerSnapshot, lineItems = [] } = note
  // Nobody signs for people. "Grip" may be gear as well, so what is out can be put back.
  const [leftOut, setLeftOut] = useState<ReadonlySet<string>>(
    () => new Set(lineItems.filter(({ description = '' }) => namesWork(description)).map((line) => line.id)),
  )
  // Holds only counts that were typed, by line id. A line absent here falls back to what the note
  // says, and a line taken out and put back keeps its typed count.
  const [delivered, setDelivered] = useState<Readonly<Record<string, number>>>({})
  // Takes the first count that exists: typed, then stored as delivered, then ordered, then 0. With
  // ?? a typed 0 stands, so 5 ordered and 0 typed gives 0 and not 5.
  const countOf = ({ id: lineId, orderedQuantity, actualQuantityDelivered }: DeliveryLine) =>
    delivered[lineId] ?? actualQuantityDelivered ?? orderedQuantity ?? 0
  // An empty result disables finalizing through isEmpty.
  const kept = lineItems.filter((line) => !leftOut.has(line.id))
  const toggle = (lineId: string) =>
    setLeftOut((before) => {
      // Works on a copy, because React compares state by identity and a changed original would not
      // render again.
      const next = new Set(before)
      // delete answers whether the id was in the set. With {a}, toggling a removes it and leaves
      // {}; toggling b finds nothing to delete and adds it, giving {a, b}.
      if (!next.delete(lineId)) next.add(lineId)
      return next
    })
  return (
    <FinalizeDialog
      title={t('orderPapers.finalize.note', 'Finalize delivery note')}
      text={customerSnapshot?.name ?? ''}
      agreement={t(
        'orderPapers.finalize.noteText',
        'This assigns a permanent, gap-free LS number and cannot be undone.',
      )}
      isEmpty={!kept.length}
      run={() => {
        // The lines go first, so that the number is asked for a note that already holds the
        // confirmed counts. Each kept line gets an explicit count, even where nobody typed one.
        setDeliveredLines(
          id,
          kept.map((line) => ({ ...line, actualQuantityDelivered: countOf(line) })),
        )
        // The promise is returned so that FinalizeDialog can wait for it and show a failure.
        return finalizeDeliveryNote(id)
      }}
      onClose={onClose}
    >
      <p className="secondary">
        {t('orderPapers.notes.check', 'What goes out? Take out what doesn’t, and correct what is less.')}
      </p>
      <ul className="delivered-lines">
        {lineItems.map((line) => {
          const { id: lineId, description = '', orderedQuantity = 0 } = line
          // Only the first line of a description names the item, in the row and in its labels:
          // “Crane\nwith base” shows as “Crane”. The count typed beside it is cut to at least 0,
          // and text that is no number becomes 0.
          const [name = ''] = description.split('\n')
          const isOut = leftOut.has(lineId)
          return (
            <li key={lineId} className={isOut ? 'is-out' : undefined}>
              <span className="grow">{name || '–'}</span>
              <span className="ui-field">
                <NumberInput
                  aria-label={t('orderPapers.notes.delivered', 'Delivered: {line}', { line: name })}
                  min={0}
                  disabled={isOut}
                  value={countOf(line)}
                  onChange={({ target }) =>
                    setDelivered({ ...delivered, [lineId]: Math.max(0, Number(target.value) || 0) })
                  }
                />
              </span>
              <small className="muted">
                {t('orderPapers.notes.of', 'of {count}', { count: formatQuantity(orderedQuantity, locale) })}
              </small>
              <IconButton
                icon={isOut ? Undo2 : X}
                label={
                  isOut
                    ? t('orderPapers.notes.putBack', 'Put back: {line}', { line: name })
                    : t('orderPapers.notes.takeOut', 'Take out: {line}', { line: name })
                }
                onClick={() => toggle(lineId)}
              />
            </li>
          )
        })}
      </ul>
    </FinalizeDialog>
  )
}
