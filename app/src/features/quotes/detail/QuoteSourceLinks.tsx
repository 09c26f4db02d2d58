import { wasAcceptedAtLink } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { ButtonLink } from '@/shared/components'
import type { Project } from '@/types'
import { SignedPdfButton } from './SignedPdfButton'

interface QuoteSourceLinksProps {
  quote: Quote
  invoice: Invoice | undefined
  /** The invoice that asks for the deposit. */
  depositInvoice: Invoice | undefined
  projects: readonly Pick<Project, 'id' | 'name'>[]
}

/** Where a quote comes from, and what has become of it. */
export function QuoteSourceLinks({ quote, invoice, depositInvoice, projects }: QuoteSourceLinksProps) {
  const { t } = useTranslation()
  const project = projects.find(({ id }) => id === quote.projectId)
  const isSigned = wasAcceptedAtLink(quote)
  const hasMadeProject = quote.events?.some(({ action }) => action === 'project_created')
  const named = { name: project?.name || t('project.untitled', 'Untitled project') }
  if (!project && !quote.convertedInvoiceId && !depositInvoice && !isSigned) return null
  return (
    <section className="quote-links">
      {isSigned && <SignedPdfButton quote={quote} />}
      {project && (
        <ButtonLink size="sm" to={`/project/${project.id}`}>
          {hasMadeProject
            ? t('quotes.detail.madeProject', 'Project: {name}', named)
            : t('quotes.detail.sourceProject', 'From project: {name}', named)}
        </ButtonLink>
      )}
      {depositInvoice && (
        <ButtonLink size="sm" to={`/accounting/invoices/${depositInvoice.id}`}>
          {t('quotes.deposit.invoice', 'Deposit: {number}', {
            number: depositInvoice.invoiceNumber || t('quotes.linked.draftNumber', '— (draft)'),
          })}
        </ButtonLink>
      )}
      {quote.convertedInvoiceId && (
        <ButtonLink size="sm" to={`/accounting/invoices/${quote.convertedInvoiceId}`}>
          {t('quotes.linked.convertedToInvoice', 'converted — Invoice {number}', {
            number: invoice?.invoiceNumber || t('quotes.linked.draftNumber', '— (draft)'),
          })}
        </ButtonLink>
      )}
    </section>
  )
}
