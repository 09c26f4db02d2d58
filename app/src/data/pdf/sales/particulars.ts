/*
 * Turns a payload into labelled facts, such as number, dates and customer number, and lays out a
 * chosen list of them as a table without lines. The record of facts keeps a place for missing
 * values by giving them an empty string, so whoever uses it picks the rows, sets their order and
 * drops the blanks before handing them to the table, which prints whatever it gets.
 */
import type { Column, Content } from 'pdfmake/interfaces'
import type { PageTheme } from '@/data/pdf-templates'
import { formatPdfDate, formatPdfPeriod } from '@/shared/utils/paperDates'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import type { ComposerPayload } from './composerPayload'
import { salesLabels } from './labels'
import { customerOf, sellerName } from './parties'

export interface Particular {
  label: string
  value: string
  /** What a reader looks for first. */
  emphasis?: boolean
}

/** Everything that may stand beside the address; what is empty says nothing. */
export function particularsOf(payload: ComposerPayload, { t, locale, createdAt }: Paper) {
  const { invoice = {}, profile, project, kind } = payload
  const { customerNumber, ustIdNr } = customerOf(payload)
  const labels = salesLabels(kind, t)
  const row = (label: string, value: string | null | undefined): Particular => ({ label, value: value ?? '' })
  const period = { start: invoice.serviceStart ?? '', end: invoice.serviceEnd ?? '' }
  // An issue date that is missing or empty gives way to the paper's creation date, so a draft
  // still shows a day. The contact here is the seller's person, not the customer's, and falls back
  // to the seller's name.
  return {
    number: row(labels.docNumberLabel, invoice.invoiceNumber),
    date: row(labels.docDateLabel, formatPdfDate(invoice.issuedAt || createdAt, locale)),
    service: row(labels.periodLabel, formatPdfPeriod(period, locale)),
    due: row(labels.dueLabel, formatPdfDate(invoice.dueAt, locale)),
    customerNumber: row(labels.customerNumberLabel, customerNumber),
    reference: row(labels.customerReferenceLabel, invoice.customerReference),
    vatId: row(labels.vatIdLabel, ustIdNr),
    contact: row(labels.yourContactLabel, profile?.contactPerson || sellerName(profile)),
    project: row(t('invoice.pdf.project', 'Project'), project?.name),
  }
}

/** Two columns: what it is, and on the right what it says. */
export function particularsTable(
  rows: readonly Particular[],
  { accent, muted, secondary, tiny, small, baseFontSize }: PageTheme,
  width: 'auto' | number = 'auto',
): Column {
  const cells = ({ label, value, emphasis }: Particular): Content[] => [
    { text: pdfRuns(label), fontSize: tiny, color: muted, margin: [0, emphasis ? 3 : 1, 0, 0] },
    {
      text: pdfRuns(value, {}, 24),
      alignment: 'right',
      ...(emphasis
        ? { fontSize: baseFontSize + 3, bold: true, color: accent }
        : { fontSize: small, color: secondary }),
    },
  ]
  // With 'auto' both columns are as wide as their text. With a number such as 220 the value column
  // takes what the labels leave, so the right-aligned values end at the table's edge.
  return {
    width,
    table: { widths: ['auto', width === 'auto' ? 'auto' : '*'], body: rows.map(cells) },
    layout: {
      hLineWidth: () => 0,
      vLineWidth: () => 0,
      // The only gap between label and value: column 0 gets no padding, column 1 gets 12 points.
      paddingLeft: (column) => (column ? 12 : 0),
      paddingRight: () => 0,
      paddingTop: () => 0,
      paddingBottom: () => 3,
    },
  }
}
