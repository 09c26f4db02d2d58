import { useMemo } from 'react'
import {
  buildZmFiling,
  buildZmSummary,
  createPartyNames,
  periodName,
  taxPayerOf,
  type ZmLine,
  type ZmWarning,
  zmAmountsIn,
} from '@/data/accounting/tax'
import { useTranslation } from '@/i18n'
import { ButtonLink, EmptyState, Notice, Table } from '@/shared/components'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { formatDate } from '@/shared/utils/dates'
import { exportZmXml } from './exports/vatExports'
import { usePeriodText, VatPeriodField } from './PeriodFields'
import { ReportBody } from './ReportBody'
import { ReportFrame } from './ReportFrame'
import type { ReportProps } from './reportProps'
import { useSubmission } from './submit/useSubmission'
import { useXmlFile } from './submit/useXmlFile'
import { useSaving } from './useSaving'
import './ReportFrame.css'

const meldeartOf = (isCorrection: boolean) => (isCorrection ? '11' : '10')

/** What went to businesses elsewhere in the EU. */
export function ZmReport({ open: { books, issuer, elster }, place }: ReportProps) {
  const { t, locale } = useTranslation()
  const save = useSaving()
  const textOf = usePeriodText()
  const { vatPeriod: period, row: id, setRow } = place
  const summary = useMemo(() => buildZmSummary({ ...books, period }), [period, books])
  const nameOf = useMemo(() => createPartyNames(books), [books])
  const { lines, warnings, totalBase } = summary
  const idOf = ({ vatId, artCode }: ZmLine) => `${vatId}-${artCode}`
  const line = lines.find((each) => idOf(each) === id)
  const entries = useMemo(() => {
    const sold = new Map(books.invoices.map((invoice) => [invoice.id, invoice]))
    const amountsOf = zmAmountsIn(period, books)
    return (line?.invoiceIds ?? []).flatMap((invoiceId) => {
      const invoice = sold.get(invoiceId)
      const source = { kind: 'invoice' as const, id: invoiceId }
      const reference = invoice?.invoiceNumber ?? ''
      return invoice
        ? amountsOf(invoice).map(({ day, net: amount }) => ({ source, day, reference, amount }))
        : []
    })
  }, [line, books, period])
  const nothing = lines.length
    ? undefined
    : t('reports.zm.nothing', 'Nothing was sold to businesses elsewhere in the EU.')
  usePageExport({
    paper: {
      label: t('reports.zm.export', 'Export EC sales list'),
      disabledReason: nothing,
      make: (exportPdf) =>
        exportPdf(
          'taxReport',
          {
            title: textOf(period),
            owner: { name: issuer.name, taxNumber: issuer.ustIdNr },
            zm: { lines, totalBase },
          },
          `zm-${periodName(period)}`,
          { isBranded: true },
        ),
    },
  })
  const unready =
    nothing ??
    (issuer.ustIdNr ? undefined : t('quotes.legal.tax.ownId', 'Your own VAT ID is missing in the settings.'))
  const reasons: Record<ZmWarning['reason'], string> = {
    missing_vat_id: t('reports.zm.noVatId', 'has no VAT ID'),
    invalid_eu_vat_id: t('reports.zm.wrongVatId', 'has a VAT ID that no EU country gives'),
    domestic_recipient: t('reports.zm.atHome', 'went to a business in your own country'),
  }
  const [warning, ...others] = warnings
  const numberOf = (invoiceId: string) =>
    books.invoices.find((invoice) => invoice.id === invoiceId)?.invoiceNumber ?? ''
  const submission = useSubmission({
    subject: { filingType: 'ZM', period: periodName(period), companyId: issuer.companyId },
    disabledReason: unready,
    build: (isCorrection) =>
      buildZmFiling({
        profile: taxPayerOf(issuer, elster),
        zmSummary: summary,
        testmode: false,
        meldeart: meldeartOf(isCorrection),
      }),
  })
  const { filedAt } = submission
  const xml = useXmlFile({
    disabledReason: unready,
    filedAt,
    save: (isCorrection) =>
      save(() =>
        exportZmXml(
          period,
          { books, profile: taxPayerOf(issuer, elster) },
          { meldeart: meldeartOf(isCorrection) },
        ),
      ),
  })
  return (
    <ReportFrame
      place={place}
      period={<VatPeriodField place={place} />}
      files={[submission.entry, xml.entry]}
    >
      {filedAt && (
        <p className="muted">{t('reports.filedOn', 'Filed on {date}', { date: formatDate(filedAt) })}</p>
      )}
      {warning && (
        <Notice
          tone="warning"
          className="reports-notice"
          actions={
            <ButtonLink size="sm" to={`/accounting/invoices/${warning.invoiceId}`}>
              {t('reports.zm.openInvoice', 'Open invoice')}
            </ButtonLink>
          }
        >
          {t('reports.zm.leftOut', '{number} is left out: it {reason}.', {
            number: numberOf(warning.invoiceId),
            reason: reasons[warning.reason],
          })}{' '}
          {others.length > 0 &&
            t('reports.zm.others', 'So are {numbers}.', {
              numbers: new Intl.ListFormat(locale).format(others.map(({ invoiceId }) => numberOf(invoiceId))),
            })}
        </Notice>
      )}
      {nothing ? (
        <EmptyState
          isOfRecords
          illustration="list"
          title={t('reports.zm.none', 'Nothing to report')}
          description={nothing}
        />
      ) : (
        <ReportBody
          title={line?.vatId}
          sum={entries.reduce((sum, { amount }) => sum + amount, 0)}
          entries={entries}
          nameOf={nameOf}
          onClose={() => setRow(null)}
        >
          <div className="ui-card">
            <Table
              label={t('reports.zm.title', 'EC sales list')}
              columns={[
                {
                  id: 'vatId',
                  label: t('reports.column.vatId', 'VAT ID'),
                  render: ({ vatId }: ZmLine) => vatId,
                },
                {
                  id: 'art',
                  label: t('reports.column.what', 'What'),
                  render: ({ artCode }: ZmLine) =>
                    artCode === 'L' ? t('reports.goods', 'Goods') : t('reports.services', 'Services'),
                },
                {
                  id: 'base',
                  label: t('reports.column.base', 'Net €'),
                  isNumber: true,
                  render: ({ base }: ZmLine) => base.toLocaleString(locale),
                },
              ]}
              rows={lines.map((each) => ({ ...each, id: idOf(each) }))}
              currentId={id}
              onOpen={(each) => setRow(idOf(each))}
              footer={[t('reports.total', 'Total'), '', totalBase.toLocaleString(locale)]}
            />
          </div>
        </ReportBody>
      )}
      {submission.dialog}
      {xml.dialog}
    </ReportFrame>
  )
}
