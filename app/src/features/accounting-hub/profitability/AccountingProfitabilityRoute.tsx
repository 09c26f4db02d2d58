/*
 * Shows what each project earns in one tab and the BWA of the whole business in the other. The
 * page gathers books, projects, costs and labour, hands them to useBwaProfitabilityModel, and
 * draws what comes back. The model also holds the tab and a separate period for each tab, so
 * choosing one does not move the other. Projects billed elsewhere are taken out before anything
 * reaches the model, from the projects and from the costs alike.
 */
import { useMemo } from 'react'
import { useNavigate } from 'react-router'
import { useProjectCosts } from '@/core/expenses'
import { useMoneyBooks } from '@/core/ledger'
import { useLoaded, useRecords } from '@/core/records'
import { useLabourByProject } from '@/core/time-tracking'
import { billedElsewhere, type ProfitFigures } from '@/data/accounting/overview'
import { invoices } from '@/data/records/invoices'
import { projects as projectRecords } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { EmptyState, Notice, PageHeader, Segmented, SeoHead, Table, ToggleSwitch } from '@/shared/components'
import { DraftReceipts } from '@/shared/components/DraftReceipts'
import { MissingRates } from '@/shared/components/MissingRates'
import { formatPercent } from '@/shared/utils/quantity'
import { formatSum } from '@/shared/utils/readAmount'
import { PeriodSelect } from '../PeriodSelect'
import { BwaTable } from './BwaTable'
import { useBwaProfitabilityModel } from './useBwaProfitabilityModel'
import '../overview/AccountingOverviewRoute.css'

/**
 * One line of the table: a project's figures with its id and name. An empty id marks the line for
 * what belongs to no project.
 */
interface Row extends ProfitFigures {
  id: string
  name: string
}

/** What each project earns, and the whole business in a period. */
export default function AccountingProfitabilityRoute() {
  const { t, locale } = useTranslation()
  const navigate = useNavigate()
  const books = useMoneyBooks()
  const records = useRecords(projectRecords)
  const allInvoices = useLoaded(invoices)
  // Needs the invoices as loaded beside those in the books to tell which projects are billed
  // elsewhere. The result is used as a set of project ids.
  const ofOthers = useMemo(() => billedElsewhere(books, allInvoices), [books, allInvoices])
  // What a job has earned stays so when it is archived.
  const projects = useMemo(
    () => records.filter(({ id, deletedAt }) => !deletedAt && !ofOthers.has(id)),
    [records, ofOthers],
  )
  // Memoised so that the model gets the same object until the language changes, and not a new one
  // on each render.
  const labels = useMemo(
    () => ({
      locale,
      uncategorizedLabel: t('accountingHub.uncategorized', 'Without a category'),
      otherLabel: t('accountingHub.other', 'Other'),
    }),
    [locale, t],
  )
  const allCosts = useProjectCosts(books.expenses)
  // Filtered by the same set as the projects. Otherwise costs would stay behind whose project is
  // no longer in the list.
  const projectCosts = useMemo(
    () => allCosts.filter(({ linkedProjectId }) => !ofOthers.has(linkedProjectId)),
    [allCosts, ofOthers],
  )
  // Works on the filtered lists, so the hours and costs of projects billed elsewhere are not asked
  // for. Its result is spread into the model's input below.
  const labour = useLabourByProject(projects, projectCosts)
  // The model decides which range applies. On the projects tab a period can be chosen only while
  // isFiltered is on, whereas the BWA tab always offers one.
  const model = useBwaProfitabilityModel({ books, projects, projectCosts, labels, ...labour })
  const { tab, setTab, profitability, ownLabourByProject } = model
  const title = t('navigation.pages.profitability', 'Profitability')
  const money = (amount: number) => formatSum(amount, locale)
  // A null percentage means there is none to show, so it becomes a dash and not 0%. Other values
  // are rounded to whole numbers: 12.4 becomes 12.
  const percent = (value: number | null) => (value === null ? '—' : formatPercent(Math.round(value), locale))
  // The highest revenue comes first. Sorting changes an array in place, which is harmless here
  // because map has just made a new one, so the model's own rows keep their order.
  const rows: Row[] = profitability.rows
    .map(({ projectId, name, ...figures }) => ({
      id: projectId,
      name: name || t('project.untitled', 'Untitled project'),
      ...figures,
    }))
    .sort((one, other) => other.revenueNet - one.revenueNet)
  // Added after the sorting so that it stays last, however large its revenue. The empty id keeps
  // it from being opened, as onOpen navigates only when there is an id.
  if (profitability.overhead)
    rows.push({ id: '', name: t('accountingHub.overhead', 'Without a project'), ...profitability.overhead })
  // The totals come from the model and are not added up from the rows here. The footer lists them
  // in the order of the columns, so a column that is added or moved needs the same change there.
  const { totals } = profitability
  // If labour fails to load, the table is still shown, with a notice that the margins leave it
  // out. Draft receipts are checked against the same costs and range as the table. Without any
  // activity an empty state takes the table's place.
  return (
    <div className="accounting-profit">
      <SeoHead title={title} noindex />
      <PageHeader
        tour="accounting-profitability"
        title={title}
        actions={
          <>
            {tab === 'bwa' && <PeriodSelect period={model.bwaRange} onChange={model.setBwaPeriod} />}
            {tab === 'projects' && model.isFiltered && (
              <PeriodSelect period={model.profitPeriod} onChange={model.setProfitPeriod} />
            )}
          </>
        }
      />
      <div className="profit-tools">
        <Segmented
          label={t('accountingHub.view', 'Show')}
          value={tab}
          onChange={setTab}
          segments={[
            { value: 'projects', label: t('accountingHub.projects', 'Projects') },
            { value: 'bwa', label: 'BWA' },
          ]}
        />
        {tab === 'projects' && (
          <ToggleSwitch
            label={t('accountingHub.onlyPeriod', 'Only one period')}
            checked={model.isFiltered}
            onChange={() => model.setIsFiltered(!model.isFiltered)}
          />
        )}
      </div>
      <MissingRates />
      {tab === 'bwa' ? (
        <BwaTable statement={model.bwa} />
      ) : (
        <>
          {model.labourStatus === 'failed' && (
            <Notice tone="warning">
              {t(
                'accountingHub.noLabour',
                'The hours of your crew could not be loaded. The margins leave them out.',
              )}
            </Notice>
          )}
          <DraftReceipts expenses={projectCosts} range={model.profitRange} areCounted />
          {model.hasActivity ? (
            <div className="ui-card">
              <Table<Row>
                label={title}
                rows={rows}
                onOpen={({ id }) => id && void navigate(`/project/${id}?tab=budget`)}
                columns={[
                  { id: 'name', label: t('accountingHub.project', 'Project'), render: ({ name }) => name },
                  {
                    id: 'revenue',
                    label: t('accountingHub.revenue', 'Revenue €'),
                    isNumber: true,
                    render: ({ revenueNet }) => money(revenueNet),
                  },
                  {
                    id: 'costs',
                    label: t('accountingHub.direct', 'Costs €'),
                    isNumber: true,
                    isExtra: true,
                    // Direct costs only; labour has a column of its own, so the two can be told
                    // apart.
                    render: ({ directCostNet }) => money(directCostNet),
                  },
                  {
                    id: 'labour',
                    label: t('accountingHub.labour', 'Work €'),
                    isNumber: true,
                    isExtra: true,
                    // The row's id also looks up the own labour, which stands in small print
                    // beneath the labour cost.
                    render: ({ id, laborCost }) => (
                      <>
                        {money(laborCost)}
                        {ownLabourByProject[id] && (
                          <small className="muted">
                            <br />
                            {t('accountingHub.ownLabour', 'own work {amount}', {
                              amount: money(ownLabourByProject[id]),
                            })}
                          </small>
                        )}
                      </>
                    ),
                  },
                  {
                    id: 'margin',
                    label: t('accountingHub.margin', 'Left €'),
                    isNumber: true,
                    render: ({ margin }) => <b>{money(margin)}</b>,
                  },
                  {
                    id: 'percent',
                    label: '%',
                    isNumber: true,
                    // Goes through percent and not formatPercent directly, because marginPct can
                    // be null.
                    render: ({ marginPct }) => percent(marginPct),
                  },
                ]}
                footer={[
                  t('accountingHub.total', 'Total'),
                  money(totals.revenueNet),
                  money(totals.directCostNet),
                  money(totals.laborCost),
                  money(totals.margin),
                  percent(totals.marginPct),
                ]}
              />
            </div>
          ) : (
            <EmptyState
              isOfRecords
              illustration="list"
              title={t('accountingHub.noProjects', 'No project has earned or cost anything yet')}
              description={t(
                'accountingHub.noProjectsText',
                'Link invoices and expenses to a project, and it appears here with its margin.',
              )}
            />
          )}
        </>
      )}
    </div>
  )
}
