/*
 * Shows the number of cameras, camera cards and sound cards of a day, and their total size. The
 * figures are worked out from `day` on each render and stored nowhere, so they can't lag behind
 * the report.
 */
import { computeReportTotals } from '@/core/data-management'
import type { ShootingDay } from '@/data/records/shootingDays'
import { gigabyteParts } from '@/data/shooting-reports'
import { useTranslation } from '@/i18n'
import { Slate, SlateCell } from '@/shared/components'

/** What was shot, in four figures. */
export function ReportDayHeader({ day }: { day: Partial<ShootingDay> }) {
  const { t } = useTranslation()
  const { cameras, cameraCards, soundCards, totalSizeGb } = computeReportTotals(day)
  // Splits the sum into a number and its unit, because the cell takes the unit separately.
  const size = gigabyteParts(totalSizeGb)
  return (
    <Slate className="ui-card report-totals">
      <SlateCell caption={t('dailyReport.totals.cameras', 'Cameras')}>{cameras}</SlateCell>
      <SlateCell caption={t('dailyReport.totals.cards', 'Camera cards')}>{cameraCards}</SlateCell>
      <SlateCell caption={t('dailyReport.totals.soundCards', 'Sound cards')} className="desk">
        {soundCards}
      </SlateCell>
      <SlateCell caption={t('dailyReport.totals.size', 'Total size')} unit={size.unit}>
        {size.value}
      </SlateCell>
    </Slate>
  )
}
