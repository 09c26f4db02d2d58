import { roundMoney } from '@common/money'
import { isCovered } from '@/data/insurance'
import { useTranslation } from '@/i18n'
import { Slate, SlateCell } from '@/shared/components'
import { getCurrencySign } from '@/shared/utils/currency'
import { numberFormat } from '@/shared/utils/numberFormat'
import { formatAmount } from '@/shared/utils/readAmount'
import { EstimatedPart } from './EstimatedPart'
import type { InsuranceEntry, InsuranceValuation } from './useInsuranceValuation'
import './FleetOverview.css'

/** What everything is worth, and how much of it is covered for how long. */
export function FleetOverview({
  entries,
  fleetValuation,
}: Pick<InsuranceValuation, 'entries' | 'fleetValuation'>) {
  const { t, locale } = useTranslation()
  const sign = getCurrencySign(locale)
  const { totalReplacement, totalInsured, coveragePercent, uninsuredCount, totalItems } = fleetValuation
  const sum = (isCounted: (entry: InsuranceEntry) => boolean) =>
    roundMoney(
      entries.reduce((total, entry) => total + (!entry.isExcluded && isCounted(entry) ? entry.value : 0), 0),
    )
  const parts = [
    {
      id: 'insured',
      label: t('insurance.status.insured', 'Insured'),
      value: sum(({ cover }) => cover.status === 'insured'),
    },
    {
      id: 'expiring',
      label: t('insurance.status.expiring', 'Expiring'),
      value: sum(({ cover }) => cover.status === 'expiring'),
    },
    { id: 'open', label: t('insurance.open', 'Open'), value: sum(({ cover }) => !isCovered(cover.status)) },
  ].filter(({ value }) => value > 0)
  return (
    <div className="insurance-overview">
      <Slate>
        <SlateCell caption={t('insurance.totalReplacement', 'Total replacement value')} unit={sign}>
          {formatAmount(totalReplacement, locale)}
        </SlateCell>
        <SlateCell caption={t('insurance.totalInsured', 'Insured')} unit={sign} className="not-on-phone">
          {formatAmount(totalInsured, locale)}
        </SlateCell>
        <SlateCell caption={t('insurance.coverage', 'Coverage')} unit="%">
          {numberFormat(locale).format(coveragePercent)}
        </SlateCell>
        <SlateCell
          caption={t('insurance.uninsured', 'Uninsured')}
          className="not-on-phone"
          unit={t('insurance.ofTotal', 'of {total}', { total: totalItems })}
        >
          {uninsuredCount}
        </SlateCell>
      </Slate>
      {parts.length > 0 && (
        <div className="cover">
          {parts.map(({ id, label, value }) => (
            <span key={id} data-part={id} style={{ flexGrow: value / totalReplacement }}>
              <i />
              <small>
                {label} <b>{formatAmount(value, locale)}</b>
              </small>
            </span>
          ))}
        </div>
      )}
      <EstimatedPart lines={entries.filter(({ isExcluded }) => !isExcluded)} />
    </div>
  )
}
