/*
 * Lists the marks of a sheet with number, area and note. The two optional callbacks decide what
 * can be done: with `onChangeNote` the notes become text fields, with `onRemove` each mark gets a
 * delete button. The list keeps no state, so edits show only once the caller passes new markers.
 */
import { areaLabel, markerLayers } from '@/data/owned-gear'
import type { ScratchMarker } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { DeleteButton, TextField } from '@/shared/components'
import './MarkList.css'

interface MarkListProps {
  /**
   * The order matters: a mark's number is its position plus one, so removing the second of three
   * turns the third into number 2. Callbacks get the id, which does not shift.
   */
  markers: readonly ScratchMarker[]
  /** Called with a new note; without it the notes are only read. */
  onChangeNote?: (id: string, note: string) => void
  onRemove?: (id: string) => void
}

/** What each number of the drawing stands for. */
export function MarkList({ markers, onChangeNote, onRemove }: MarkListProps) {
  const { t } = useTranslation()
  if (!markers.length) return <p className="secondary">{t('scratchSheet.noMarks', 'No damage marked.')}</p>
  return (
    <ol className="sheet-marks">
      {markers.map(({ id, part, note = '', layer }, index) => (
        <li key={id}>
          <b>{index + 1}</b>
          <span className="secondary">{areaLabel(t, part)}</span>
          {onChangeNote ? (
            <TextField
              className="grow"
              aria-label={t('scratchSheet.noteOf', 'What mark {number} shows', { number: index + 1 })}
              placeholder={t('scratchSheet.noteExample', 'Scratch, 4 mm')}
              value={note}
              onChange={(text) => onChangeNote(id, text)}
            />
          ) : (
            <span className="grow">{note || '–'}</span>
          )}
          {layer !== markerLayers.baseline && !onChangeNote && (
            <span className="secondary">{t('scratchSheet.new', 'New')}</span>
          )}
          {onRemove && (
            <DeleteButton
              label={t('scratchSheet.remove', 'Remove mark {number}', { number: index + 1 })}
              onDelete={() => onRemove(id)}
            />
          )}
        </li>
      ))}
    </ol>
  )
}
