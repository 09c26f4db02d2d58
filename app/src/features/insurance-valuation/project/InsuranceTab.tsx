import { dayNumber } from '@common/wallTime'
import { type InsuranceSource, insuranceSources, sumEstimated } from '@/data/insurance'
import { lapseLabel, sourceLabel } from '@/data/insurance/statusLabel'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, GroupHeader, Slate, SlateCell } from '@/shared/components'
import { DamageReports } from '@/shared/components/damage-reports'
import { DocumentsOfTab } from '@/shared/components/documents/DocumentsOfTab'
import { Fold } from '@/shared/components/Fold'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { TabPage } from '@/shared/components/projects/TabPage'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useUnprintableNames } from '@/shared/hooks/documents/useUnprintableNames'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { useToday } from '@/shared/hooks/ui/useToday'
import { getCurrencySign, getUserCurrency } from '@/shared/utils/currency'
import { formatDate } from '@/shared/utils/dates'
import { numberFormat } from '@/shared/utils/numberFormat'
import { nowIso } from '@/shared/utils/plain'
import { formatQuantity } from '@/shared/utils/quantity'
import { formatAmount } from '@/shared/utils/readAmount'
import { CoverStatus } from '../fleet/CoverStatus'
import { EstimatedPart } from '../fleet/EstimatedPart'
import { InsuranceFields } from './InsuranceFields'
import { ShootingDays } from './ShootingDays'
import { type ShownInsurance, useProjectInsurance } from './useProjectInsurance'
import './InsuranceTab.css'

/** What a project's gear is worth, and what of it nobody covers. */
export default function InsuranceTab({ projectId }: ProjectTabProps) {
  const today = useToday()
  // Calendars and the list of shooting days lead to the gear of a single day, and its cover then.
  const [asked, setDay] = useSearchParamsState('day')
  const day = Number.isNaN(dayNumber(asked)) ? '' : asked
  const insurance = useProjectInsurance(projectId, today, day)
  const { t } = useTranslation()
  const { isLoading } = useLibraryDevices()
  if (!insurance) return null
  // Without the catalogue rented gear would seem to be worth nothing, also on paper.
  if (isLoading) return <PageSkeleton label={t('common.loading', 'Loading…')} />
  return (
    <>
      <Insurance insurance={insurance} day={day} onDay={setDay} />
      <DocumentsOfTab projectId={projectId} field="insuranceDocuments" />
    </>
  )
}

interface InsuranceProps {
  insurance: ShownInsurance
  /** The day whose cover is shown; "" for all gear, as it is covered today. */
  day: string
  onDay: (day: string) => void
}

function Insurance({ insurance, day, onDay }: InsuranceProps) {
  const { t, tPlural, locale } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const { project, byProvider, totals, nameOf } = insurance
  const sources = insuranceSources.filter((source) => byProvider[source].items.length > 0)
  const isEmpty = sources.length === 0 && totals.totalValue === 0
  const tellUnprintable = useUnprintableNames()
  usePageExport({
    paper: {
      label: t('insurance.projectPdf', 'Export insurance report'),
      disabledReason: isEmpty ? t('insurance.noGear', 'No gear to insure yet') : undefined,
      make: async (exportPdf) => {
        const isMade = await exportPdf(
          'projectInsurance',
          {
            project: project.name,
            day,
            currency: getUserCurrency(),
            ...totals,
            totalEstimated: sumEstimated(insurance.counted),
            sources: insuranceSources
              .filter((source) => byProvider[source].totalValue > 0 || sources.includes(source))
              .map((source) => ({
                source,
                totalValue: byProvider[source].totalValue,
                totalInsured: byProvider[source].totalInsured,
                items: byProvider[source].items.map((line) => ({
                  units: line.units,
                  name: nameOf(line),
                  value: line.value,
                  isEstimated: line.isEstimated,
                  status: line.status,
                  gap: byProvider[source].gaps.find((gap) => gap.line === line)?.reason,
                })),
              })),
          },
          `Insurance_${project.name || 'Project'}_${nowIso().slice(0, 10)}`,
          { isBranded: true },
        )
        if (isMade)
          tellUnprintable([
            project.name,
            ...insuranceSources.flatMap((source) => byProvider[source].items.map(nameOf)),
          ])
      },
    },
  })
  const sign = getCurrencySign(locale)
  return (
    <TabPage
      title={t('insurance.title', 'Insurance')}
      views={
        day && (
          <>
            <span>{t('insurance.onDay', 'Cover on {day}', { day: formatDate(day) })}</span>
            <Button size="sm" onClick={() => onDay('')}>
              {t('insurance.days.showAll', 'Show all gear')}
            </Button>
          </>
        )
      }
      aside={
        <>
          <div className="ui-card project-insurance-sum">
            <Slate>
              <SlateCell caption={t('insurance.totalReplacement', 'Total replacement value')} unit={sign}>
                {formatAmount(totals.totalValue, locale)}
              </SlateCell>
              <SlateCell caption={t('insurance.coverage', 'Coverage')} unit="%">
                {numberFormat(locale).format(totals.coveragePercent)}
              </SlateCell>
            </Slate>
            <EstimatedPart lines={insurance.counted} />
            {totals.gapCount > 0 && (
              <p className="gaps">
                {tPlural('insurance.gaps', totals.gapCount, {
                  one: '{count} item needs a look',
                  other: '{count} items need a look',
                })}
              </p>
            )}
            {isPhone ? (
              <Fold title={t('insurance.whatCounts', 'What counts')}>
                <InsuranceFields project={project} />
              </Fold>
            ) : (
              <InsuranceFields project={project} />
            )}
          </div>
          <div className="ui-card">
            <DamageReports projectId={project.id} />
          </div>
        </>
      }
    >
      {sources.length ? (
        <div className="ui-card project-insurance">
          {sources.map((source) => (
            <Source key={source} source={source} insurance={insurance} />
          ))}
        </div>
      ) : (
        <EmptyState
          illustration="case"
          title={
            day
              ? t('insurance.days.none', 'No gear on this day')
              : t('insurance.noGear', 'No gear to insure yet')
          }
          description={t(
            'insurance.noGearText',
            'Gear of the list appears here once it says who supplies it, with its value and its cover.',
          )}
        />
      )}
      {insurance.shootingDays.length > 0 && (!isEmpty || day) && (
        <ShootingDays
          days={insurance.shootingDays}
          day={day}
          onChoose={(chosen) => {
            onDay(chosen)
            window.scrollTo({ top: 0 })
          }}
        />
      )}
    </TabPage>
  )
}

function Source({ source, insurance }: { source: InsuranceSource; insurance: ShownInsurance }) {
  const { t, locale } = useTranslation()
  const { items, gaps, totalValue } = insurance.byProvider[source]
  const reasons = new Map(gaps.map(({ line, reason }) => [line, reason]))
  return (
    <section>
      <GroupHeader
        name={sourceLabel(source, t)}
        count={items.length}
        detail={`${formatAmount(totalValue, locale)} ${getCurrencySign(locale)}`}
      />
      <ul>
        {items.map((line) => {
          const reason = reasons.get(line)
          return (
            <li key={line.id}>
              <span className="grow clip">
                <b>{formatQuantity(line.units)}×</b> {insurance.nameOf(line)}
              </span>
              {reason === 'no_value' ? (
                <span className="gap">{lapseLabel(reason, t)}</span>
              ) : (
                <CoverStatus status={line.status} />
              )}
              <span className="value">
                {line.isEstimated && '≈ '}
                {line.value === null ? '–' : formatAmount(line.value, locale)}
              </span>
            </li>
          )
        })}
      </ul>
    </section>
  )
}
