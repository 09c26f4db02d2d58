import type { Invoice } from '@/data/records/invoices'
import { normalizeSearchText } from '@/shared/utils/searchUtils'
import { isSettledByCredit } from './openAmounts'

/** An empty text leaves that filter off. */
export interface InvoiceFilter {
  /** One status or several, with commas between them. */
  status: string
  treatment: string
  year: string
  fromDate: string
  toDate: string
  tag: string
  docType: '' | 'creditNotes' | 'invoices' | 'recurring'
  sourceKind: '' | 'project' | 'subrental' | 'timesheet' | 'standalone'
  mahnwesen: '' | 'inMahnwesen' | 'none'
  mahnungStage: string
  search: string
}

export const noFilter: InvoiceFilter = {
  status: '',
  treatment: '',
  year: '',
  fromDate: '',
  toDate: '',
  tag: '',
  docType: '',
  sourceKind: '',
  mahnwesen: '',
  mahnungStage: '',
  search: '',
}

const links = {
  project: 'linkedProjectId',
  subrental: 'linkedSubrentalId',
  timesheet: 'linkedTimesheetId',
} as const

const stageOf = ({ dunningStage }: Invoice) => Number(dunningStage) || 0

/** What is still to be paid, by invoice. */
type OpenAmounts = ReadonlyMap<string, number>

const tests: {
  [Key in keyof InvoiceFilter]: (
    wanted: InvoiceFilter[Key],
    open: OpenAmounts,
  ) => (invoice: Invoice) => boolean
} = {
  status: (wanted, open) => {
    const statuses = wanted.split(',').map((status) => status.trim())
    return (invoice) => {
      const { id, status = 'draft' } = invoice
      return statuses.includes(isSettledByCredit(invoice, open.get(id)) ? 'paid' : status)
    }
  },
  treatment:
    (wanted) =>
    ({ taxTreatment }) =>
      taxTreatment === wanted,
  year:
    (wanted) =>
    ({ invoiceDate }) =>
      (invoiceDate ?? '').slice(0, 4) === wanted,
  fromDate:
    (wanted) =>
    ({ invoiceDate }) =>
      (invoiceDate ?? '') >= wanted,
  toDate:
    (wanted) =>
    ({ invoiceDate }) =>
      (invoiceDate ?? '') <= wanted,
  tag:
    (wanted) =>
    ({ tags }) =>
      tags?.includes(wanted) ?? false,
  docType:
    (wanted) =>
    ({ isCreditNote, recurringScheduleId }) =>
      wanted === 'recurring' ? !!recurringScheduleId : (isCreditNote === true) === (wanted === 'creditNotes'),
  sourceKind: (wanted) => (invoice) =>
    wanted === 'standalone'
      ? !Object.values(links).some((link) => invoice[link])
      : wanted !== '' && Boolean(invoice[links[wanted]]),
  mahnwesen: (wanted) => (invoice) => stageOf(invoice) >= 1 === (wanted === 'inMahnwesen'),
  mahnungStage: (wanted) => (invoice) => stageOf(invoice) === Number(wanted),
  search: (wanted) => {
    const text = normalizeSearchText(wanted.trim())
    return (invoice) => invoiceText(invoice).includes(text)
  },
}

export function filterInvoices(
  invoices: readonly Invoice[],
  filter: Partial<InvoiceFilter>,
  open: OpenAmounts = new Map(),
): readonly Invoice[] {
  if (!Array.isArray(invoices)) return []
  const set = (Object.keys(tests) as (keyof InvoiceFilter)[]).flatMap((key) => {
    const test = tests[key] as (wanted: unknown, open: OpenAmounts) => (invoice: Invoice) => boolean
    return filter[key]?.trim() ? test(filter[key], open) : []
  })
  return invoices.filter((invoice) => invoice && !invoice.deleted && set.every((test) => test(invoice)))
}

const texts = new WeakMap<Invoice, string>()

/** All that somebody may remember of an invoice. It is put together once, as lists are searched on every key. */
export function invoiceText(invoice: Invoice): string {
  const known = texts.get(invoice)
  if (known !== undefined) return known
  const { name, email, street, city, postalCode } = invoice.customerSnapshot ?? {}
  const parts = [
    invoice.invoiceNumber,
    name,
    email,
    street,
    city,
    postalCode,
    invoice.notes,
    invoice.linkedSourceNameSnapshot,
    ...(invoice.tags ?? []),
    ...(invoice.lineItems ?? []).flatMap((line) => [line.description, (line as { name?: string }).name]),
  ]
  const text = normalizeSearchText(parts.filter(Boolean).join(' '))
  texts.set(invoice, text)
  return text
}
