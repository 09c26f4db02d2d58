import { minutesBetween, readTime } from '@common/wallTime'
import type { DepartmentCall } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { TimeInput } from '@/shared/components'
import { type RowField, RowsEditor } from '../builder/RowsEditor'
import { type SectionProps, textsOf } from './sectionProps'
import './TimesSection.css'

/** When everybody has to be there, eats and goes home, and who comes earlier. */
export function TimesSection(props: SectionProps) {
  const { t, locale } = useTranslation()
  const { sheet, editSheet } = props
  const schedule = textsOf(props, 'schedule')
  const call = sheet.schedule?.crewCall || sheet.header?.callTime || ''
  const [from, to] = [readTime(call), readTime(sheet.schedule?.wrap, { nextDay: true })]
  const length =
    from === null || to === null
      ? ''
      : `${(minutesBetween(from, to) / 60).toLocaleString(locale, { maximumFractionDigits: 1 })} h`
  const fields: RowField<DepartmentCall>[] = [
    { name: 'label', label: t('callSheet.times.department', 'Department') },
    { name: 'pickupTime', label: t('callSheet.times.pickup', 'Pickup'), kind: 'time', width: '72px' },
    { name: 'callTime', label: t('callSheet.times.call', 'Call'), kind: 'time', width: '72px' },
  ]
  return (
    <>
      <div className="sheet-times">
        <TimeInput
          label={t('callSheet.times.crewCall', 'Crew call')}
          value={call}
          onChange={(next) =>
            // Agendas read the one, papers the other.
            editSheet(
              (current) => ({
                ...current,
                header: { ...current.header, callTime: next },
                schedule: { ...current.schedule, crewCall: next },
              }),
              { field: 'crewCall' },
            )
          }
        />
        <TimeInput label={t('callSheet.times.lunch', 'Lunch')} {...schedule('lunch')} />
        <TimeInput label={t('callSheet.times.wrap', 'Wrap')} labelEnd={length} {...schedule('wrap')} />
      </div>
      <RowsEditor
        rows={sheet.schedule?.departmentCallTimes}
        fields={fields}
        addLabel={t('callSheet.times.add', 'Add department')}
        onChange={(change, field) =>
          editSheet(
            (current) => ({
              ...current,
              schedule: {
                ...current.schedule,
                departmentCallTimes: change(current.schedule?.departmentCallTimes ?? []),
              },
            }),
            { field },
          )
        }
      />
    </>
  )
}
