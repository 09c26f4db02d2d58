/*
 * Picks out the invoices or quotes linked to one source, sorts them and lists them with a link to
 * each. The docKind prop decides the filter, the sorting, the row component, the titles and the
 * page that must exist. InvoiceRow and QuoteRow turn their record into the same few props, and Row
 * lays both out alike. Nothing is loaded here: callers hand in the documents and the panel filters
 * them by source. It renders nothing when the page is missing, or when there are no rows and no
 * way to a new document to offer.
 */
import { Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import {
  buildCreateFromSourceRoute,
  invoicesLinkedTo,
  openAmountOf,
  quotesLinkedTo,
  sortLinkedInvoices,
  sortLinkedQuotes,
} from '@/data/invoices'
import { listStatusOf, worthOf } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { useHasPage } from '@/shared/contexts/registries'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatCurrency } from '@/shared/utils/currency'
import { formatDate } from '@/shared/utils/dates'
import { ButtonLink } from '..'
import { InvoiceStatus } from './InvoiceStatus'
import { QuoteStatusMark } from './QuoteStatusMark'
import './LinkedDocumentsPanel.css'

interface Common {
  /** "project", "subrental", "timesheet", "customer"; of quotes also "invoice". */
  sourceKind: string
  sourceId: string
  fallbackCurrency?: string
  /** The panel is a part of something that has title and button. */
  isPart?: boolean
  /** Shows nothing without documents, where the way to a new one stands elsewhere. */
  onlyIfAny?: boolean
}

type LinkedDocumentsPanelProps = Common &
  ({ docKind: 'invoice'; documents: readonly Invoice[] } | { docKind: 'quote'; documents: readonly Quote[] })

/** The invoices or quotes that belong to what is on the screen, and the way to a new one. */
export function LinkedDocumentsPanel(props: LinkedDocumentsPanelProps) {
  const { t } = useTranslation()
  const { sourceKind, sourceId, fallbackCurrency, isPart = false, onlyIfAny = false } = props
  // The props stay whole because TypeScript ties this constant to docKind: where isInvoice is
  // true, props.documents is a list of invoices. Pulling documents out on its own would lose that
  // link.
  const isInvoice = props.docKind === 'invoice'
  const path = isInvoice ? '/accounting/invoices/:id' : '/accounting/quotes/:id'
  // Being a hook, this has to run on every render, so it stands above the early return and its
  // result is used further down.
  const hasPage = useHasPage(path)
  // openAmountOf gets the whole list that was handed in, not just the linked invoices. Narrowing
  // documents to the source beforehand would let it see fewer of them.
  const rows = isInvoice
    ? sortLinkedInvoices(invoicesLinkedTo(props.documents, sourceKind, sourceId)).map((invoice) => (
        <InvoiceRow
          key={invoice.id}
          invoice={invoice}
          open={openAmountOf(invoice, props.documents)}
          fallbackCurrency={fallbackCurrency}
        />
      ))
    : sortLinkedQuotes(quotesLinkedTo(props.documents, sourceKind, sourceId)).map((quote) => (
        <QuoteRow key={quote.id} quote={quote} fallbackCurrency={fallbackCurrency} />
      ))
  // Only these kinds get the button for a new document. Without rows, a "project" still shows its
  // title and button, while a "customer", or a project with onlyIfAny or isPart, shows nothing at
  // all.
  const isSource = !onlyIfAny && ['project', 'subrental', 'timesheet'].includes(sourceKind)
  if (!hasPage || (!rows.length && (isPart || !isSource))) return null
  return (
    <section className="linked-papers">
      {!isPart && (
        <header>
          <h2>{isInvoice ? t('invoices.linked.title', 'Invoices') : t('quotes.linked.title', 'Quotes')}</h2>
          {isSource && (
            <ButtonLink
              size="sm"
              icon={Plus}
              to={buildCreateFromSourceRoute(props.docKind, { kind: sourceKind, sourceId })}
            >
              {isInvoice ? t('invoices.from.new', 'New invoice') : t('invoices.from.newQuote', 'New quote')}
            </ButtonLink>
          )}
        </header>
      )}
      {rows.length > 0 && <ul className="ui-card">{rows}</ul>}
    </section>
  )
}

type LinkedInvoicesPanelProps = Common & { documents: readonly Invoice[] }

/**
 * The spread comes last, but LinkedInvoicesPanelProps has no docKind, so typed callers cannot
 * replace the fixed one.
 */
export const LinkedInvoicesPanel = (props: LinkedInvoicesPanelProps) => (
  <LinkedDocumentsPanel docKind="invoice" {...props} />
)

interface RowProps {
  number: ReactNode
  status: ReactNode
  about: ReactNode
  /**
   * May be anything, as records are not trusted to hold a sum: Row shows 0 for whatever is not a
   * number.
   */
  total: unknown
  /**
   * When neither the record nor the caller knows a currency, Row falls back to EUR.
   */
  currency: string | undefined
  to: string
}

function Row({ number, status, about, total, currency, to }: RowProps) {
  const { t } = useTranslation()
  return (
    <li>
      <span className="number">{number}</span>
      {status}
      <span className="grow clip muted">{about}</span>
      <b>{formatCurrency(typeof total === 'number' ? total : 0, currency ?? 'EUR')}</b>
      <ButtonLink variant="quiet" size="sm" to={to}>
        {t('invoices.linked.open', 'Open')}
      </ButtonLink>
    </li>
  )
}

interface Fallback {
  fallbackCurrency?: string | undefined
}

/**
 * The fallbacks use || so that an empty number or currency counts as missing, just as undefined
 * does.
 */
function InvoiceRow({ invoice, open, fallbackCurrency }: Fallback & { invoice: Invoice; open: number }) {
  const { t } = useTranslation()
  return (
    <Row
      number={invoice.invoiceNumber || t('invoices.linked.draftNumber', '— (draft)')}
      status={<InvoiceStatus invoice={invoice} open={open} />}
      about={invoice.customerSnapshot?.name || '—'}
      total={invoice.total}
      currency={invoice.currency || fallbackCurrency}
      to={`/accounting/invoices/${invoice.id}`}
    />
  )
}

function QuoteRow({ quote, fallbackCurrency }: Fallback & { quote: Quote }) {
  const { t } = useTranslation()
  const { validUntil } = quote
  // The status depends on the day as well as on the quote, which is why the current day is read
  // here.
  const status = listStatusOf(quote, useToday())
  return (
    <Row
      number={quote.quoteNumber || t('quotes.linked.draftNumber', '— (draft)')}
      status={<QuoteStatusMark status={status} hasNumber={!!quote.quoteNumber} isAlone />}
      about={
        validUntil && t('quotes.linked.validUntil', 'Valid until {date}', { date: formatDate(validUntil) })
      }
      total={worthOf(quote)}
      currency={quote.currency || fallbackCurrency}
      to={`/accounting/quotes/${quote.id}`}
    />
  )
}
