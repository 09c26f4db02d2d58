import { Link } from 'react-router'
import type { Quote } from '@/data/records/customerQuotes'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import type { Project } from '@/types'

interface QuoteSourceLinksProps {
  quote: Quote
  invoice: Invoice | undefined
  projects: readonly Pick<Project, 'id' | 'name'>[]
}

/** Where a quote comes from, and what has become of it. */
export function QuoteSourceLinks({ quote, invoice, projects }: QuoteSourceLinksProps) {
  const { t } = useTranslation()
  const project = projects.find(({ id }) => id === quote.projectId)
  if (!project && !quote.convertedInvoiceId) return null
  return (
    <section className="quote-links">
      {project && (
        <Link to={`/project/${project.id}`}>
          {t('quotes.detail.sourceProject', 'From project: {name}', {
            name: project.name || t('project.untitled', 'Untitled project'),
          })}
        </Link>
      )}
      {quote.convertedInvoiceId && (
        <Link to={`/accounting/invoices/${quote.convertedInvoiceId}`}>
          {t('quotes.linked.convertedToInvoice', 'converted — Invoice {number}', {
            number: invoice?.invoiceNumber || t('quotes.linked.draftNumber', '— (draft)'),
          })}
        </Link>
      )}
    </section>
  )
}
