import { Clock } from 'lucide-react'
import { useHandedInWeeks, useProjectTimeSummary } from '@/core/time-tracking'
import { useTranslation } from '@/i18n'
import { ButtonLink, Slate, SlateCell } from '@/shared/components'
import { TabPage } from '@/shared/components/projects/TabPage'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { currencyUnit } from '@/shared/utils/readAmount'
import { useFigures } from '../useFigures'
import { HandedInWeeks } from './HandedInWeeks'
import './ProjectTimesheets.css'

/** The hours that were logged for a project. */
export default function ProjectTimesheets({ projectId }: ProjectTabProps) {
  const { t } = useTranslation()
  const { hours, money } = useFigures()
  const { totals, surcharges, hasData } = useProjectTimeSummary(projectId)
  const names = {
    night: t('timeTracking.surcharges.night', 'Night'),
    saturday: t('timeTracking.surcharges.saturday', 'Saturday'),
    sunday: t('timeTracking.surcharges.sunday', 'Sunday'),
    sixthDay: t('timeTracking.surcharges.sixthDay', 'Sixth day'),
    holiday: t('timeTracking.surcharges.holiday', 'Public holiday'),
    overtime: t('timeTracking.totals.overtime', 'Overtime'),
  }
  const paid = (Object.keys(names) as (keyof typeof names)[]).filter((name) => surcharges[name])
  const { isReviewer } = useHandedInWeeks(projectId)
  if (!hasData && !isReviewer) return null
  return (
    <TabPage
      title={t('timeTracking.summary.title', 'Timesheets')}
      actions={
        <ButtonLink icon={Clock} to="/time-tracking">
          {t('timeTracking.summary.open', 'Open time tracking')}
        </ButtonLink>
      }
    >
      <div className="project-timesheets">
        {isReviewer && <HandedInWeeks projectId={projectId} />}
        {hasData && (
          <Slate className="ui-card">
            <SlateCell
              caption={t('timeTracking.totals.earned', 'Earned')}
              unit={currencyUnit(totals.currency)}
            >
              {money(totals.totalEarnings)}
            </SlateCell>
            {totals.totalExtras !== 0 && (
              <SlateCell
                caption={t('timeTracking.review.extrasOfWeek', 'Per diem, kilometers, gear')}
                unit={currencyUnit(totals.currency)}
              >
                {money(totals.totalExtras)}
              </SlateCell>
            )}
            <SlateCell caption={t('timeTracking.totals.days', 'Days')}>{totals.workDays}</SlateCell>
            <SlateCell caption={t('timeTracking.totals.hours', 'Hours')}>
              {hours(totals.totalNetHours)}
            </SlateCell>
            <SlateCell caption={t('timeTracking.totals.overtime', 'Overtime')} unit="h">
              {hours(totals.totalOvertimeHours)}
            </SlateCell>
          </Slate>
        )}
        {paid.length > 0 && (
          <section>
            <h3>{t('timeTracking.surcharges.title', 'Of which surcharges')}</h3>
            <Slate className="ui-card">
              {paid.map((name) => (
                <SlateCell key={name} caption={names[name]} unit={currencyUnit(totals.currency)}>
                  {money(surcharges[name])}
                </SlateCell>
              ))}
            </Slate>
          </section>
        )}
      </div>
    </TabPage>
  )
}
