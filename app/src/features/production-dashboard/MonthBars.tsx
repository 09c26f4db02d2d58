import { useTranslation } from '@/i18n'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useMoney } from './useMoney'
import './MonthBars.css'

interface Month {
  month: string
  values: readonly number[]
  /** A point of the line that crosses the bars. */
  plan?: number
  /** How far the month is from that line, in words and as a figure for narrow columns. */
  gap?: { words: string; figure: string }
}

interface MonthBarsProps {
  label: string
  /** The names of the parts, from the ground up. */
  parts: readonly string[]
  months: readonly Month[]
  /** The current month, "YYYY-MM". */
  current?: string
}

/** The highest bar leaves room for its figure. */
const fullHeight = 80

/** Higher sums are written in thousands: their figures would run into each other. */
const fewDigits = 100_000

const sumOf = ({ values }: Month) => values.reduce((sum, value) => sum + value, 0)

/** A bar for each month, made of up to two parts, with a line for what was planned. */
export function MonthBars({ label, parts, months, current }: MonthBarsProps) {
  const { t, locale } = useTranslation()
  const { format, short } = useMoney()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const highest = Math.max(...months.flatMap((month) => [sumOf(month), month.plan ?? 0]), 1)
  const figure = (sum: number) => (highest < fewDigits ? format(Math.round(sum)) : short(sum))
  const nameOf = (month: string) =>
    new Date(Number(month.slice(0, 4)), Number(month.slice(5)) - 1, 1).toLocaleDateString(locale, {
      month: 'short',
      ...(months.length > 12 && { year: '2-digit' }),
    })
  const hasPlan = months.some(({ plan }) => plan)
  const points = months.flatMap(({ plan = 0 }, index) =>
    plan || months[index + 1]?.plan
      ? [`${((index + 0.5) / months.length) * 100} ${100 - (plan / highest) * fullHeight}`]
      : [],
  )
  return (
    <ul className="month-bars" aria-label={label}>
      {months.map((month) => {
        const { values, plan, gap } = month
        const sum = sumOf(month)
        return (
          <li key={month.month} className={month.month === current ? 'is-now' : undefined}>
            <span className="column">
              {values.map((value, part) => (
                <i
                  key={parts[part]}
                  title={`${parts[part]}: ${format(value)}`}
                  style={{ height: `${(Math.max(0, value) / highest) * fullHeight}%` }}
                />
              ))}
              <b>{sum ? figure(sum) : ''}</b>
              {!values.length && !!plan && (
                <b className="ahead" style={{ bottom: `${(plan / highest) * fullHeight}%` }}>
                  {figure(plan)}
                </b>
              )}
              {gap && (
                <small className="ui-badge">
                  {isPhone && <span aria-hidden="true">{gap.figure}</span>}
                  <span className={isPhone ? 'sr-only' : undefined}>{gap.words}</span>
                </small>
              )}
            </span>
            {!!plan && (
              <span className="sr-only">
                {t('productionDashboard.planned', 'Planned: {amount}', { amount: format(Math.round(plan)) })}
              </span>
            )}
            <span className="month">{nameOf(month.month)}</span>
          </li>
        )
      })}
      {hasPlan && (
        <li className="plan" aria-hidden="true">
          <svg aria-hidden="true" viewBox="0 0 100 100" preserveAspectRatio="none">
            <path d={`M${points.join('L')}`} vectorEffect="non-scaling-stroke" />
          </svg>
        </li>
      )}
    </ul>
  )
}
