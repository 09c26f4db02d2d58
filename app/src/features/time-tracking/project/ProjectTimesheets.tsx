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
  const { totals, pay, hasData } = useProjectTimeSummary(projectId)
  const names = {
    night: t('timeTracking.surcharges.night', 'Night'),
    saturday: t('timeTracking.surcharges.saturday', 'Saturday'),
    sunday: t('timeTracking.surcharges.sunday', 'Sunday'),
    sixthDay: t('timeTracking.surcharges.sixthDay', 'Sixth day'),
    holiday: t('timeTracking.surcharges.holiday', 'Public holiday'),
    overtime: t('timeTracking.totals.overtime', 'Overtime'),
  }
  const surcharges = pay.flatMap(({ currency, surcharges: sums }) =>
    (Object.keys(names) as (keyof typeof names)[]).flatMap((name) =>
      sums[name] ? { currency, name, amount: sums[name] } : [],
    ),
  )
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
            {pay.map(({ currency, earnings }) => (
              <SlateCell
                key={currency}
                caption={t('timeTracking.totals.earned', 'Earned')}
                unit={currencyUnit(currency)}
              >
                {money(earnings)}
              </SlateCell>
            ))}
            {pay.map(
              ({ currency, extras }) =>
                extras !== 0 && (
                  <SlateCell
                    key={currency}
                    caption={t('timeTracking.review.extrasOfWeek', 'Per diem, kilometers, gear')}
                    unit={currencyUnit(currency)}
                  >
                    {money(extras)}
                  </SlateCell>
                ),
            )}
            <SlateCell caption={t('timeTracking.totals.days', 'Days')}>{totals.workDays}</SlateCell>
            <SlateCell caption={t('timeTracking.totals.hours', 'Hours')}>{hours(totals.netHours)}</SlateCell>
            <SlateCell caption={t('timeTracking.totals.overtime', 'Overtime')} unit="h">
              {hours(totals.overtimeHours)}
            </SlateCell>
          </Slate>
        )}
        {surcharges.length > 0 && (
          <section>
            <h3>{t('timeTracking.surcharges.title', 'Of which surcharges')}</h3>
            <Slate className="ui-card">
              {surcharges.map(({ currency, name, amount }) => (
                <SlateCell key={`${name} ${currency}`} caption={names[name]} unit={currencyUnit(currency)}>
                  {money(amount)}
                </SlateCell>
              ))}
            </Slate>
          </section>
        )}
      </div>
    </TabPage>
  )
}
