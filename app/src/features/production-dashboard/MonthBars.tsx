import { useTranslation } from '@/i18n'
import { useMoney } from './useMoney'
import './MonthBars.css'

interface MonthBarsProps {
  label: string
  /** The names of the parts, from the ground up. */
  parts: readonly string[]
  months: readonly { month: string; values: readonly number[] }[]
  /** The current month, "YYYY-MM". */
  current?: string
}

/** A bar for each month, made of up to two parts. */
export function MonthBars({ label, parts, months, current }: MonthBarsProps) {
  const { locale } = useTranslation()
  const { format } = useMoney()
  const sums = months.map(({ values }) => values.reduce((sum, value) => sum + value, 0))
  const highest = Math.max(...sums, 1)
  const nameOf = (month: string) =>
    new Date(Number(month.slice(0, 4)), Number(month.slice(5)) - 1, 1).toLocaleDateString(locale, {
      month: 'short',
      ...(months.length > 12 && { year: '2-digit' }),
    })
  return (
    <ul className="month-bars" aria-label={label}>
      {months.map(({ month, values }, index) => (
        <li key={month} className={month === current ? 'is-now' : undefined}>
          <span className="column">
            {values.map((value, part) => (
              <i
                key={parts[part]}
                title={`${parts[part]}: ${format(value)}`}
                style={{ height: `${(Math.max(0, value) / highest) * 88}%` }}
              />
            ))}
            <b>{sums[index] ? format(Math.round(sums[index] ?? 0)) : ''}</b>
          </span>
          <span className="month">{nameOf(month)}</span>
        </li>
      ))}
    </ul>
  )
}
