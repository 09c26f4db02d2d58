import { FileCode } from 'lucide-react'
import { useMemo } from 'react'
import {
  buildEuerFiling,
  buildEuerSummary,
  createPartyNames,
  type EuerRow,
  isEuerFormKnown,
  taxPayerOf,
} from '@/data/accounting/tax'
import { useTranslation } from '@/i18n'
import { EmptyState, Slate, SlateCell, Table } from '@/shared/components'
import { DraftReceipts } from '@/shared/components/DraftReceipts'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { formatSum } from '@/shared/utils/readAmount'
import { DepreciationNotice } from './DepreciationNotice'
import { euerExportService, exportEuerXml } from './exports/euerExport'
import { ReportBody } from './ReportBody'
import { ReportFrame } from './ReportFrame'
import type { ReportProps } from './reportProps'
import { useSubmission } from './submit/useSubmission'
import { useSaving } from './useSaving'
import './ReportFrame.css'

/** What came in and went out in a year, by the rows of the form. */
export function EuerReport({ open: { books, issuer, elster }, place }: ReportProps) {
  const { t, locale } = useTranslation()
  const save = useSaving()
  const { year, row: code, setRow } = place
  const summary = useMemo(() => buildEuerSummary(year, books), [year, books])
  const range = useMemo(() => ({ from: `${year}-01-01`, to: `${year}-12-31` }), [year])
  const nameOf = useMemo(() => createPartyNames(books), [books])
  const { rows, income, expenses, profit } = summary
  const money = (amount: number) => formatSum(amount, locale)
  const row = rows.find((each) => each.code === code)
  const profile = { name: issuer.name, steuernummer: issuer.steuernummer }
  const nothing = rows.length ? undefined : t('reports.nothing', 'Nothing was paid in {year}.', { year })
  usePageExport({
    paper: {
      label: t('reports.euer.export', 'Export EÜR'),
      disabledReason: nothing,
      make: () =>
        save(() =>
          euerExportService.generateEuerExport(
            year,
            { books, profile },
            { t, brandingAccentColor: issuer.accentColor },
          ),
        ),
    },
  })
  const submission = useSubmission({
    subject: { filingType: 'EÜR', period: String(year), companyId: issuer.companyId },
    disabledReason:
      nothing ??
      (isEuerFormKnown(year)
        ? undefined
        : t(
            'reports.euer.noForm',
            'The tax office gives the numbers of this form to makers of software alone, and Kelvora has none for {year} yet. The file and the PDF are there.',
            { year },
          )),
    build: () => buildEuerFiling({ profile: taxPayerOf(issuer, elster), summary }),
  })
  const table = (section: EuerRow['section'], title: string, sum: number) => (
    <div className="ui-card">
      <Table
        label={title}
        columns={[
          { id: 'label', label: title, render: ({ label }: EuerRow) => label },
          {
            id: 'amount',
            label: t('reports.column.amount', 'Amount €'),
            isNumber: true,
            render: ({ amount }: EuerRow) => money(amount),
          },
        ]}
        rows={rows.filter((each) => each.section === section).map((each) => ({ ...each, id: each.code }))}
        currentId={code}
        onOpen={(each) => setRow(each.code)}
        footer={[t('reports.total', 'Total'), money(sum)]}
      />
    </div>
  )
  return (
    <ReportFrame
      place={place}
      files={[
        submission.entry,
        {
          label: t('reports.xml', 'ELSTER file (XML)'),
          icon: FileCode,
          disabledReason: nothing,
          onSelect: () =>
            void save(() => exportEuerXml(year, { books, profile: taxPayerOf(issuer, elster) })),
        },
      ]}
    >
      <DraftReceipts className="reports-notice" expenses={books.expenses} range={range} areCounted={false} />
      {nothing ? (
        <EmptyState
          isOfRecords
          illustration="list"
          title={nothing}
          description={t('reports.euer.emptyText', 'Money counts in the year in which it was paid.')}
        />
      ) : (
        <ReportBody
          title={row?.label}
          sum={row?.amount ?? 0}
          entries={row?.entries ?? []}
          nameOf={nameOf}
          onClose={() => setRow(null)}
        >
          <DepreciationNotice year={year} />
          <Slate className="ui-card">
            <SlateCell caption={t('reports.income', 'Income')}>{money(income)}</SlateCell>
            <SlateCell caption={t('reports.costs', 'Costs')}>{money(0 - expenses)}</SlateCell>
            <SlateCell caption={t('reports.profit', 'Profit')} unit="€">
              {money(profit)}
            </SlateCell>
          </Slate>
          {table('income', t('reports.income', 'Income'), income)}
          {table('expense', t('reports.costs', 'Costs'), expenses)}
        </ReportBody>
      )}
      {submission.dialog}
    </ReportFrame>
  )
}
