import type { BriefFields } from '@/data/ai'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { useTranslation } from '@/i18n'
import { Button, TextField, TimeInput } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { formatDate } from '@/shared/utils/dates'
import { type RowField, RowsEditor } from '../builder/RowsEditor'
import '../builder/CallSheetBuilder.css'

type Lists = Pick<ShootDayBrief, 'timeline' | 'locations' | 'hotels' | 'contacts' | 'customInfos'>

interface BriefFormProps {
  draft: ShootDayBrief
  onChange: (change: (draft: ShootDayBrief) => ShootDayBrief) => void
  /** What an AI has read of the call sheet: where something else was typed, the form names it. */
  read: BriefFields
  dateError: string | null
}

/** The short of a call sheet, in the order in which sheets tell it. */
export function BriefForm({ draft, onChange, read, dateError }: BriefFormProps) {
  const { t } = useTranslation()
  const set = (fields: Partial<ShootDayBrief>) => onChange((current) => ({ ...current, ...fields }))
  const otherOf = (field: 'date' | 'crewCall' | 'title', text = read[field]) =>
    read[field] &&
    draft[field] !== read[field] && (
      <Button variant="link" size="sm" onClick={() => set({ [field]: read[field] })}>
        {t('callSheets.brief.sheetSays', 'The call sheet says {text}', { text })}
      </Button>
    )
  const name = t('callSheets.brief.name', 'Name')
  const address = { name: 'address', label: t('callSheets.brief.address', 'Address') } as const
  const parking = { name: 'parking', label: t('callSheets.brief.parking', 'Parking') } as const

  const rows = <List extends keyof Lists>(
    list: List,
    title: string,
    addLabel: string,
    fields: readonly RowField<Lists[List][number]>[],
    isForm = false,
  ) => (
    <section aria-label={title}>
      <h3>{title}</h3>
      <RowsEditor<Lists[List][number]>
        rows={draft[list]}
        fields={fields}
        addLabel={addLabel}
        isForm={isForm}
        onChange={(change) =>
          onChange((current) => ({ ...current, [list]: change([...current[list]] as Lists[List][number][]) }))
        }
      />
    </section>
  )
  return (
    <div className="brief-form">
      <div className="sheet-fields">
        <DayField
          label={t('callSheets.brief.date', 'Date')}
          value={draft.date}
          onChange={(date) => set({ date })}
          hint={otherOf('date', read.date && formatDate(read.date))}
          error={dateError}
        />
        <TimeInput
          label={t('callSheets.brief.crewCall', 'Call')}
          value={draft.crewCall ?? ''}
          onChange={(crewCall) => set({ crewCall })}
          hint={otherOf('crewCall')}
        />
        <TextField
          label={t('callSheets.brief.production', 'Production')}
          value={draft.title ?? ''}
          onChange={(title) => set({ title })}
          hint={otherOf('title')}
          autoComplete="off"
        />
      </div>
      {rows(
        'timeline',
        t('callSheets.brief.timeline', 'Timeline'),
        t('callSheets.brief.add.time', 'Add time'),
        [
          { name: 'time', label: t('callSheets.brief.time', 'Time'), kind: 'time', width: '84px' },
          { name: 'label', label: t('callSheets.brief.what', 'What') },
          { name: 'locationName', label: t('callSheets.brief.place', 'Place') },
        ],
      )}
      {rows(
        'locations',
        t('callSheets.brief.locations', 'Places'),
        t('callSheets.brief.add.place', 'Add place'),
        [
          { name: 'name', label: name },
          address,
          parking,
          { name: 'notes', label: t('callSheets.brief.notes', 'Notes') },
          { name: 'indoor', label: t('callSheets.brief.indoor', 'Indoors'), kind: 'flag' },
        ],
        true,
      )}
      {rows(
        'hotels',
        t('callSheets.brief.hotels', 'Hotels'),
        t('callSheets.brief.add.hotel', 'Add hotel'),
        [
          { name: 'name', label: name },
          address,
          parking,
          {
            name: 'breakfastStart',
            label: t('callSheets.brief.breakfastTitle', 'Breakfast'),
            kind: 'time',
          },
        ],
        true,
      )}
      {rows(
        'contacts',
        t('callSheets.brief.contacts', 'Key contacts'),
        t('callSheets.brief.add.contact', 'Add contact'),
        [
          { name: 'name', label: name },
          { name: 'role', label: t('callSheets.brief.role', 'Role') },
          { name: 'phone', label: t('callSheets.brief.phone', 'Phone') },
        ],
      )}
      {rows(
        'customInfos',
        t('callSheets.brief.ownNotes', 'Your notes'),
        t('callSheets.brief.add.note', 'Add note'),
        [
          { name: 'text', label: t('callSheets.brief.note', 'Note') },
          {
            name: 'important',
            label: t('callSheets.brief.important', 'Important'),
            kind: 'flag',
            width: '110px',
          },
        ],
      )}
    </div>
  )
}
