import { useCallback, useMemo } from 'react'
import { useNavigate } from 'react-router'
import { useRecords } from '@/core/records'
import { projectOfSubrental } from '@/data/damage-reports'
import { type DamageReport, damageReports } from '@/data/records/damageReports'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { EmptyState, SeoHead } from '@/shared/components'
import { DamageStatus, damageTitle } from '@/shared/components/damage-reports'
import { GearTabs } from '@/shared/components/GearTabs'
import { type ListColumn, ListPage, useListPage } from '@/shared/components/ListPage'
import { useListedGear } from '@/shared/hooks/device/useListedGear'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { formatCurrency } from '@/shared/utils/currency'
import { formatDate } from '@/shared/utils/dates'
import { searchTexts } from '@/shared/utils/searchUtils'

interface Entry {
  id: string
  report: DamageReport
  title: string
  about: string
}

const search = searchTexts(({ title, about, report }: Entry) => [
  title,
  about,
  report.location,
  report.police_report_number,
])

/** Each incident with own gear, the latest first. */
export function DamageReportList() {
  const { t, locale } = useTranslation()
  const navigate = useNavigate()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const reports = useRecords(damageReports)
  const allProjects = useRecords(projects)
  const rentals = useRecords(rentalTransactions)
  const gear = useListedGear()
  const entries = useMemo(() => {
    const names = new Map(gear.map(({ id, __title }) => [id, __title]))
    const places = new Map([
      ...allProjects.map(({ id, name = '' }) => [id, name] as const),
      ...rentals.map(
        ({ id, renter_name, name = '' }) => [projectOfSubrental(id), renter_name || name] as const,
      ),
    ])
    return reports
      .map(
        (report): Entry => ({
          id: report.id,
          report,
          title: damageTitle(t, report, (id) => names.get(id)),
          about: places.get(report.project_id) ?? '',
        }),
      )
      .sort((a, b) => (b.report.incident_date ?? '').localeCompare(a.report.incident_date ?? ''))
  }, [reports, allProjects, rentals, gear, t])
  const page = useListPage({ entries, address: '/damage-reports', search })
  const columns = useMemo(
    (): readonly ListColumn<Entry>[] => [
      {
        id: 'date',
        label: t('damageReports.field.date', 'When'),
        width: 86,
        isNumber: true,
        onPhone: 'below',
        cell: ({ report }) => formatDate(report.incident_date),
      },
      {
        id: 'title',
        label: t('damageReports.what', 'What happened'),
        onPhone: 'name',
        cell: ({ title }) => <span className="clip">{title}</span>,
      },
      {
        id: 'about',
        label: t('damageReports.about', 'Project or sub-rental'),
        from: 560,
        onPhone: 'detail',
        cell: ({ about }) => <span className="clip">{about}</span>,
      },
      {
        id: 'status',
        label: t('damageReports.field.status', 'Status'),
        width: 120,
        onPhone: 'end',
        cell: ({ report }) => <DamageStatus status={report.status} />,
      },
      {
        id: 'cost',
        label: t('damageReports.field.cost', 'Estimated cost'),
        width: 120,
        from: 780,
        isNumber: true,
        cell: ({ report: { estimated_repair_cost: cost, currency } }) =>
          typeof cost === 'number' && formatCurrency(cost, currency, { locale }),
      },
    ],
    [t, locale],
  )
  const title = t('navigation.pages.damageReports', 'Damage Reports')
  const create = {
    label: t('damageReports.new', 'New damage report'),
    onSelect: useCallback(() => void navigate('/damage-reports/new'), [navigate]),
  }
  return (
    <>
      <SeoHead title={title} />
      <ListPage
        tour="damage-reports"
        page={page}
        title={isWide ? t('ownedGear.title', 'Owned Gear') : title}
        subtitle={<GearTabs current="damage" />}
        columns={columns}
        nameOf={(entry) => entry.title}
        search={t('damageReports.search', 'Gear, project, police number')}
        create={create}
        empty={
          !page.query && (
            <EmptyState
              illustration="case"
              title={t('damageReports.empty', 'No damage reported')}
              description={t(
                'damageReports.emptyText',
                'Write down what broke, was lost or stolen, with photos. The insurer gets it as a PDF.',
              )}
              action={{ label: create.label, onClick: create.onSelect }}
            />
          )
        }
      />
    </>
  )
}
