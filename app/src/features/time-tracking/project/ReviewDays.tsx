import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import { dayTypeName, payOfDays, splitOvertimeHours, type WeekDay } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { AmountField } from '@/shared/components/AmountField'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { useFigures } from '../useFigures'
import './ReviewDays.css'

/** The first, the second and all further hours of overtime each have a surcharge of their own. */
const overtimeColumns = ['overtime1', 'overtime2', 'overtime3'] as const

/** Per diem, kilometers and gear of a day stay as they are. */
const withPay = (day: WeekDay, pay: number): WeekDay => ({
  ...day,
  earnings: roundMoney(day.earnings - payOfDays([day]) + pay),
})

interface ReviewDaysProps {
  entries: readonly WeekDay[]
  /** The days as they were handed in, where somebody has adjusted them. */
  original: readonly WeekDay[] | null | undefined
  /** Missing where the pay is settled. */
  onChange: ((entries: WeekDay[]) => void) | undefined
}

/** The days of a handed-in week, with what each pays. */
export function ReviewDays({ entries, original, onChange }: ReviewDaysProps) {
  const { t } = useTranslation()
  const { hours, money } = useFigures()
  const formats = useDayFormats()
  const splits = entries.map(({ netHours, figures }) =>
    splitOvertimeHours({ netHours, surcharges: figures?.surcharges }),
  )
  const hasOvertime = splits.some(({ overtime1 }) => overtime1 > 0)
  return (
    <table className="ui-table review-days">
      {hasOvertime && (
        <thead className="desk">
          <tr>
            <th scope="col">{t('timeTracking.review.day', 'Day')}</th>
            <th scope="col">{t('timeTracking.review.type', 'Type')}</th>
            <th scope="col">{t('timeTracking.review.times', 'Times')}</th>
            <th scope="col" className="number">
              {t('timeTracking.review.hours', 'Hours')}
            </th>
            {overtimeColumns.map((column, index) => (
              <th key={column} scope="col" className="number">
                {t('timeTracking.review.overtime', 'OT {number}', {
                  number: index < 2 ? index + 1 : '3+',
                })}
              </th>
            ))}
            <th scope="col" className="number">
              {t('timeTracking.review.pay', 'Pay')}
            </th>
          </tr>
        </thead>
      )}
      <tbody>
        {entries.map((day, index) => {
          const pay = payOfDays([day])
          const before = original?.find(({ date }) => date === day.date)
          const payBefore = before ? payOfDays([before]) : pay
          const times = day.callTime && `${day.callTime} – ${day.wrapTime}`
          return (
            <tr key={day.date}>
              <th scope="row">
                {formats.weekday(dayNumber(day.date))} {formats.dayAndMonth(dayNumber(day.date))}
                {times && <small className="muted phone">{times}</small>}
              </th>
              <td className="desk">{dayTypeName(t, day.dayType)}</td>
              <td className="desk">{times}</td>
              <td className="number">
                {day.netHours > 0 && `${hours(day.netHours)} h`}
                {day.overtimeHours > 0 && (
                  <small className="muted phone">
                    {t('timeTracking.pay.overtime', 'Overtime')} {hours(day.overtimeHours)} h
                  </small>
                )}
              </td>
              {hasOvertime &&
                overtimeColumns.map((column) => {
                  const overtime = splits[index]?.[column]
                  return (
                    <td key={column} className="number desk">
                      {!!overtime && `${hours(overtime)} h`}
                    </td>
                  )
                })}
              <td className="number">
                {onChange ? (
                  <AmountField
                    aria-label={t('timeTracking.review.payOf', 'Pay of {day}', {
                      day: formats.date(dayNumber(day.date)),
                    })}
                    value={pay}
                    onChange={(amount) => onChange(entries.with(index, withPay(day, amount ?? 0)))}
                  />
                ) : (
                  money(pay)
                )}
                {payBefore !== pay && (
                  <small className="muted">
                    {t('timeTracking.review.was', 'was {amount}', { amount: money(payBefore) })}
                  </small>
                )}
              </td>
            </tr>
          )
        })}
      </tbody>
    </table>
  )
}
