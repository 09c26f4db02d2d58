/*
 * Edits the notes of a call sheet in three parts. Four free texts are bound through textsOf, and
 * two row lists through rowsOf, under specialNotes and locationNotes. The component holds no state
 * of its own: the sheet in the props is the source, and the spread props carry values in and
 * changes out.
 */
import type { LocationNote, SpecialNote } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { TextArea } from '@/shared/components'
import { type RowField, RowsEditor } from '../builder/RowsEditor'
import { rowsOf, type SectionProps, textsOf } from './sectionProps'

/** What everybody reads, and what one department or one place needs. */
export function NotesSection(props: SectionProps) {
  const { t } = useTranslation()
  // The name passed to this function picks the field inside the sheet's notes, so warnings,
  // safety, directions and general are stored side by side. The safety text here is separate from
  // the hazards in safetyAssessment.
  const notes = textsOf(props, 'notes')
  // Two columns, with a fixed width for the department so that the note gets the remaining room.
  // The label shares its translation key with the department column of the call times, so a new
  // translation of that key shows in both places.
  const special: RowField<SpecialNote>[] = [
    { name: 'department', label: t('callSheet.times.department', 'Department'), width: '160px' },
    { name: 'notes', label: t('callSheet.notes.title', 'Notes') },
  ]
  // Nine fields are too many for one line, which is why the editor for these rows gets isForm and
  // the one for departments does not. Each name must be a key of LocationNote, as the type of the
  // list demands; a field added there has to be listed here before anybody can fill it in.
  const ofPlaces: RowField<LocationNote>[] = [
    { name: 'locationName', label: t('callSheet.scenes.location', 'Place') },
    { name: 'extras', label: t('callSheet.notes.extras', 'Background') },
    { name: 'police', label: t('callSheet.places.police', 'Police') },
    { name: 'toilets', label: t('callSheet.notes.toilets', 'Toilets') },
    { name: 'power', label: t('callSheet.notes.power', 'Power') },
    { name: 'hospital', label: t('callSheet.notes.hospital', 'Hospital') },
    { name: 'parking', label: t('callSheet.places.parking', 'Parking') },
    { name: 'catering', label: t('callSheet.notes.catering', 'Catering') },
    { name: 'notes', label: t('callSheet.notes.title', 'Notes') },
  ]
  return (
    <>
      <div className="sheet-fields is-wide">
        <TextArea
          rows={3}
          label={t('callSheet.notes.warnings', 'Important warnings')}
          hint={t('callSheet.notes.warningsHint', 'Stands on page one, in amber.')}
          {...notes('warnings')}
        />
        <TextArea rows={3} label={t('callSheet.notes.safety', 'Safety')} {...notes('safety')} />
        <TextArea rows={3} label={t('callSheet.notes.directions', 'Directions')} {...notes('directions')} />
        <TextArea rows={3} label={t('callSheet.notes.general', 'For everybody')} {...notes('general')} />
      </div>
      <h4>{t('callSheet.notes.special', 'For one department')}</h4>
      <RowsEditor
        fields={special}
        addLabel={t('callSheet.notes.addSpecial', 'Add note')}
        {...rowsOf(props, 'specialNotes')}
      />
      <h4>{t('callSheet.notes.places', 'For one place')}</h4>
      <RowsEditor
        isForm
        fields={ofPlaces}
        addLabel={t('callSheet.notes.addPlace', 'Add place')}
        {...rowsOf(props, 'locationNotes')}
      />
    </>
  )
}
