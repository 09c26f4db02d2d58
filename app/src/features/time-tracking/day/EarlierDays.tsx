import { toDay } from '@common/wallTime'
import { useRecords } from '@/core/records'
import { timeEntryVersions } from '@/data/records/timeEntryVersions'
import { dayTypeName } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Fold } from '@/shared/components/Fold'
import { capitalized, describeField, fieldName } from '@/shared/components/recordWords'
import { formatDateTime } from '@/shared/utils/dates'
import type { DayProps } from './DayFields'
import { earlierDays } from './earlierDays'

/** What a day said when it was handed in, before the person changed it: only they see it, and no paper prints it. */
export function EarlierDays({ sheet, day, entry }: DayProps) {
  const { t } = useTranslation()
  const versions = useRecords(timeEntryVersions)
  const earlier = earlierDays(versions, { sheetId: sheet.id, date: toDay(day), entry })
  if (!earlier.length) return null
  const say = (field: string, value: unknown) => {
    if (value === undefined || value === null || value === '') return '–'
    return field === 'dayType' ? dayTypeName(t, String(value)) : describeField(t, [field], value)
  }
  return (
    <div className="earlier-days">
      <Fold title={t('timeTracking.earlier.title', 'What you had handed in before')}>
        <ul className="grid gap-3">
          {earlier.map(({ id, keptAt, until, changes }) => (
            <li key={id}>
              <small className="muted">
                {until
                  ? t('timeTracking.earlier.until', 'Until {date}, when you changed it', {
                      date: formatDateTime(until),
                    })
                  : t('timeTracking.earlier.asOf', 'As of {date}, changed later', {
                      date: formatDateTime(keptAt),
                    })}
              </small>
              {changes.map(({ field, was, is }) => (
                <p key={field} className="wrap-anywhere">
                  {t('timeTracking.earlier.change', '{field}: {was}, then {is}', {
                    field: capitalized(fieldName(t, field)),
                    was: say(field, was),
                    is: say(field, is),
                  })}
                </p>
              ))}
            </li>
          ))}
        </ul>
      </Fold>
    </div>
  )
}
