import { useTranslation } from '@/i18n'
import { Slate, SlateCell } from '@/shared/components'
import { foreignText, type SubrentalStats } from '@/shared/hooks/device/useSubrentalStats'
import { numberFormat } from '@/shared/utils/numberFormat'

interface SubrentalStatsCardsProps {
  stats: SubrentalStats
  formatCurrency: (amount: number) => string
}

/** What the user's gear earns, and how much of it is out. */
export function SubrentalStatsCards({ stats, formatCurrency }: SubrentalStatsCardsProps) {
  const { t, locale } = useTranslation()
  const percent = numberFormat(locale, {
    style: 'percent',
    minimumFractionDigits: 1,
    maximumFractionDigits: 1,
  })
  return (
    <Slate className="subrental-stats">
      <SlateCell
        caption={t('subrentals.stats.revenue', 'Total Revenue')}
        unit={[t('subrentals.stats.net', 'without VAT'), foreignText(stats, 'totalIncome')]
          .filter(Boolean)
          .join(' · ')}
      >
        {formatCurrency(stats.totalIncome)}
      </SlateCell>
      <SlateCell caption={t('subrentals.stats.active', 'Active Rentals')}>{stats.activeRentals}</SlateCell>
      <SlateCell
        caption={t('subrentals.stats.utilization', 'Fleet Utilization')}
        unit={t('subrentals.stats.lastYear', 'last 12 months')}
      >
        {percent.format(stats.fleetUtilization / 100)}
      </SlateCell>
      <SlateCell
        caption={t('subrentals.stats.outstanding', 'Outstanding')}
        unit={foreignText(stats, 'outstanding')}
      >
        {formatCurrency(stats.outstanding)}
      </SlateCell>
    </Slate>
  )
}
