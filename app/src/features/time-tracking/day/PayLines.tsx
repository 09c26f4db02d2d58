import type { Agreement } from '@/data/records/customAgreements'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import {
  type ComputedEntry,
  extraLineFactors,
  extraLineName,
  extraLinesOf,
  payLineFactors,
  payLineName,
} from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { useFigures } from '../useFigures'
import './PayLines.css'

interface PayLinesProps {
  sheet: TimesheetProject
  agreement: Agreement | null
  entry: ComputedEntry
}

/** How a day's pay adds up: each line names its factors, so that a pencil can follow. */
export function PayLines({ sheet, agreement, entry }: PayLinesProps) {
  const { t } = useTranslation()
  const figures = useFigures()
  const extras = extraLinesOf(entry, sheet)
  const { payLines, totalEarnings } = entry
  const isFromAgreement = (kind: string) =>
    !['dayRate', 'hours', 'mealPenalty', 'shortRest', 'production'].includes(kind)
  return (
    <div className="pay-lines">
      <ul>
        {payLines.map((line) => (
          <li key={`${line.kind}-${line.from}-${line.percent}`}>
            <span>
              {payLineName(line, { t, figures })}
              <small>
                {[payLineFactors(line, figures), isFromAgreement(line.kind) && agreement?.name]
                  .filter(Boolean)
                  .join(' · ')}
              </small>
            </span>
            <b>{figures.money(line.amount)}</b>
          </li>
        ))}
        {payLines.length !== 1 && (
          <li className="sum">
            <span>{t('timeTracking.totals.pay', 'Pay')}</span>
            <b>{figures.money(totalEarnings)}</b>
          </li>
        )}
      </ul>
      {extras.length > 0 && (
        <ul className="extras">
          {extras.map((line, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: they have no identity beyond their place
            <li key={index}>
              <span>
                {extraLineName(line, t)}
                <small>{extraLineFactors(line, figures)}</small>
              </span>
              <b>{figures.money(line.amount)}</b>
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}
