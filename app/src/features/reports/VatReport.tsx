import { Table2 } from 'lucide-react'
import { useMemo } from 'react'
import { useSharesTaxpayer } from '@/core/companies'
import { expensesWithoutVatRate } from '@/data/accounting'
import {
  buildUstvaFiling,
  buildUstvaSummary,
  createPartyNames,
  filingDayOf,
  periodDays,
  periodName,
  taxPayerOf,
  type UstvaRow,
} from '@/data/accounting/tax'
import { useTranslation } from '@/i18n'
import { EmptyState, Slate, SlateCell, Table } from '@/shared/components'
import { DraftReceipts } from '@/shared/components/DraftReceipts'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { formatDate, toIsoDay } from '@/shared/utils/dates'
import { formatSum } from '@/shared/utils/readAmount'
import { exportUstvaCsv, exportUstvaXml } from './exports/vatExports'
import { MissingVatRates } from './MissingVatRates'
import { usePeriodText, VatPeriodField } from './PeriodFields'
import { ReportBody } from './ReportBody'
import { ReportFrame } from './ReportFrame'
import type { ReportProps } from './reportProps'
import { textOfMissingNumber } from './sayMissingNumber'
import { useSubmission } from './submit/useSubmission'
import { useXmlFile } from './submit/useXmlFile'
import { useSaving } from './useSaving'
import './ReportFrame.css'

/** What the business owes the tax office for a month or a quarter, or gets back. */
export function VatReport({ open: { books, issuer, elster }, place }: ReportProps) {
  const { t, locale } = useTranslation()
  const save = useSaving()
  const sharesTaxpayer = useSharesTaxpayer()
  const textOf = usePeriodText()
  const { vatPeriod: period, row: kz, setRow } = place
  const summary = useMemo(() => buildUstvaSummary(period, books), [period, books])
  const range = useMemo(() => periodDays(period), [period])
  const untaxed = useMemo(() => expensesWithoutVatRate(books, range), [range, books])
  const nameOf = useMemo(() => createPartyNames(books), [books])
  const { rows, total, applicable } = summary
  const totalName = total < 0 ? t('reports.vat.back', 'You get back') : t('reports.toPay', 'To pay')
  const money = (amount: number) => formatSum(amount, locale)
  const row = rows.find((each) => each.kz === kz)
  const isBase = row?.effect === 'none'
  const entries = useMemo(
    () => (row?.entries ?? []).map((entry) => ({ ...entry, amount: isBase ? entry.base : entry.tax })),
    [row, isBase],
  )
  const inputs = { books, profile: taxPayerOf(issuer, elster) }
  const unneeded = applicable
    ? undefined
    : t('reports.vat.notNeeded', 'A small business files no VAT return without purchases under § 13b.')
  const unready = unneeded ?? (issuer.steuernummer ? undefined : textOfMissingNumber(t))
  usePageExport({
    paper: {
      label: t('reports.vat.export', 'Export VAT return'),
      disabledReason: unneeded,
      make: (exportPdf) =>
        exportPdf(
          'taxReport',
          {
            title: textOf(period),
            owner: { name: issuer.name, taxNumber: issuer.steuernummer },
            ustva: {
              total,
              rows: rows.map(({ kz, taxKz, label, base, tax }) => ({
                kz,
                label,
                base,
                tax,
                ...(taxKz && { taxKz }),
              })),
            },
          },
          `ustva-${periodName(period)}`,
          { isBranded: true },
        ),
    },
  })
  const submission = useSubmission({
    subject: { filingType: 'UStVA', period: periodName(period), companyId: issuer.companyId },
    disabledReason: unready,
    build: (isCorrection) =>
      buildUstvaFiling({
        profile: inputs.profile,
        summary,
        erstellungsdatum: toIsoDay(),
        testmode: false,
        isCorrection,
      }),
  })
  const { filedAt } = submission
  const xml = useXmlFile({
    disabledReason: unready,
    filedAt,
    save: (isCorrection) => save(() => exportUstvaXml(period, inputs, { isCorrection })),
  })
  return (
    <ReportFrame
      place={place}
      period={<VatPeriodField place={place} />}
      files={[
        submission.entry,
        {
          label: t('reports.csv', 'Table (CSV)'),
          icon: Table2,
          disabledReason: unneeded,
          onSelect: () => void save(() => exportUstvaCsv(period, inputs, { t })),
        },
        xml.entry,
      ]}
    >
      <MissingVatRates expenses={untaxed} />
      <DraftReceipts className="reports-notice" expenses={books.expenses} range={range} areCounted={false} />
      {sharesTaxpayer && (
        <p className="muted">
          {t(
            'reports.vat.oneTaxpayer',
            'All businesses that you run alone are one taxpayer for VAT: the tax office wants one return, with the figures of all.',
          )}
        </p>
      )}
      {unneeded ? (
        <EmptyState
          illustration="list"
          title={t('reports.vat.none', 'No VAT return')}
          description={unneeded}
        />
      ) : (
        <ReportBody
          title={row?.label}
          sum={entries.reduce((sum, { amount }) => sum + amount, 0)}
          entries={entries}
          nameOf={nameOf}
          onClose={() => setRow(null)}
        >
          <Slate className="ui-card">
            <SlateCell caption={totalName} unit="€">
              {money(Math.abs(total))}
            </SlateCell>
            {filedAt ? (
              <SlateCell caption={t('reports.filed', 'Filed')}>{formatDate(filedAt)}</SlateCell>
            ) : (
              // Other countries have other days.
              issuer.countryCode === 'DE' && (
                <SlateCell caption={t('reports.vat.due', 'Due')}>
                  {formatDate(filingDayOf(period, { isExtended: elster.hasDauerfristverlaengerung }))}
                </SlateCell>
              )
            )}
            <SlateCell caption={t('reports.vat.counts', 'Sales count')}>
              {books.taxation === 'ist'
                ? t('reports.vat.ist', 'when paid')
                : t('reports.vat.soll', 'when invoiced')}
            </SlateCell>
          </Slate>
          <div className="ui-card">
            <Table
              label={t('reports.vatReturn', 'VAT return')}
              columns={[
                {
                  id: 'kz',
                  label: 'Kz',
                  width: '64px',
                  render: ({ taxKz, kz: own }: UstvaRow) => (taxKz ? `${own}, ${taxKz}` : own),
                },
                {
                  id: 'label',
                  label: t('reports.column.what', 'What'),
                  render: ({ label }: UstvaRow) => label,
                },
                {
                  id: 'base',
                  label: t('reports.column.base', 'Net €'),
                  isNumber: true,
                  render: ({ base }: UstvaRow) => (base === null ? '' : base.toLocaleString(locale)),
                },
                {
                  id: 'tax',
                  label: t('reports.column.tax', 'VAT €'),
                  isNumber: true,
                  render: ({ tax, effect }: UstvaRow) =>
                    effect === 'none' ? '' : money(effect === 'deducted' ? 0 - tax : tax),
                },
              ]}
              rows={rows.map((each) => ({ ...each, id: each.kz }))}
              currentId={kz}
              onOpen={(each) => setRow(each.kz)}
              footer={['83', totalName, '', money(Math.abs(total))]}
            />
          </div>
        </ReportBody>
      )}
      {submission.dialog}
      {xml.dialog}
    </ReportFrame>
  )
}
