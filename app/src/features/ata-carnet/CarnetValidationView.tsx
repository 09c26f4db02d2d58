/*
 * Sums up the declaration: units, value and weight, then what is still open, then the actions.
 * Open points come from two sources: validateCarnetMeta looks at the carnet's own data, and the
 * gaps of the rows are counted per kind. Only the lines about gaps can be clicked, since they lead
 * to rows in the list. Totals, status and the check itself belong to the packing, and this view
 * only shows and calls them.
 */
import { WandSparkles } from 'lucide-react'
import { type CarnetGap, carnetIssueMessage, validateCarnetMeta } from '@/data/carnet'
import { useTranslation } from '@/i18n'
import { Button, Slate, SlateCell } from '@/shared/components'
import { formatCurrency } from '@/shared/utils/currency'
import { formatWeight } from '@/shared/utils/formatWeight'
import { gapText } from './CarnetRowLine'
import { CarnetStatusBadge } from './CarnetStatusBadge'
import type { CarnetPacking } from './useCarnetPacking'
import './CarnetValidationView.css'

/**
 * The order here is the order of the lines on the screen.
 */
const gaps: readonly CarnetGap[] = ['value', 'weight', 'origin', 'identity', 'serials']

/** What will be declared, and what customs would still ask for. */
export function CarnetValidationView({
  packing,
  onShowGaps,
  onFill,
}: {
  packing: CarnetPacking
  /**
   * Called without the kind of gap, so each of the lines leads to the same view of everything that
   * is incomplete.
   */
  onShowGaps: () => void
  /**
   * Offered only while fillable is above 0, that is, while there is something to fill in.
   */
  onFill: () => void
}) {
  const { t, tPlural, locale } = useTranslation()
  const { totals, status, rows, carnet, check, fillable } = packing
  // Worked out anew on each render, so these points follow the fields as they are edited, without
  // a press on the check button.
  const issues = validateCarnetMeta(carnet)
  // Kinds that no row lacks are dropped by the empty list. If two of three rows have no weight and
  // one of these has no value either, the result is value with 1 and weight with 2: a row counts
  // once for each of its gaps.
  const missing = gaps.flatMap((gap) => {
    const count = rows.filter((row) => row.gaps.includes(gap)).length
    return count ? { gap, count } : []
  })
  return (
    <div className="ui-card carnet-check">
      <div className="line">
        <h3 className="grow">{t('carnet.check.title', 'Declaration')}</h3>
        <CarnetStatusBadge status={status} t={t} />
      </div>
      <Slate>
        <SlateCell caption={t('carnet.check.units', 'Units')}>{totals.itemCount}</SlateCell>
        <SlateCell caption={t('carnet.check.value', 'Value')}>
          {formatCurrency(totals.totalDeclaredValue, null, { decimals: 0 })}
        </SlateCell>
        <SlateCell caption={t('carnet.check.weight', 'Weight')}>
          {formatWeight(totals.totalWeightKg * 1000, locale, 'metric')}
        </SlateCell>
      </Slate>
      {(issues.length > 0 || missing.length > 0) && (
        <ul className="carnet-issues">
          {issues.map((issue) => (
            <li key={`${issue.field} ${issue.code}`}>{carnetIssueMessage(issue, t)}</li>
          ))}
          {missing.map(({ gap, count }) => (
            <li key={gap}>
              <button type="button" className="ui-button link" onClick={onShowGaps}>
                {tPlural(
                  'carnet.check.without',
                  count,
                  {
                    one: '{count} item without: {field}',
                    other: '{count} items without: {field}',
                  },
                  { field: gapText(t, gap) },
                )}
              </button>
            </li>
          ))}
        </ul>
      )}
      {fillable > 0 && (
        <Button data-edits icon={WandSparkles} onClick={onFill}>
          {t('carnet.fill.run', 'Fill from own gear')}
        </Button>
      )}
      <Button onClick={check}>{t('carnet.check.run', 'Check carnet')}</Button>
    </div>
  )
}
