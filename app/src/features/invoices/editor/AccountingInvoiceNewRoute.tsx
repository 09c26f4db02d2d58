import { useEffect, useState } from 'react'
import { Navigate, useNavigate, useSearchParams } from 'react-router'
import { billingOfSource, createInvoice, type Paper } from '@/core/invoices'
import { orderToBill } from '@/core/quotes'
import { parseSourceRef } from '@/data/invoices'
import type { Quote } from '@/data/records/customerQuotes'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { EmptyState, SeoHead } from '@/shared/components'
import { BilledAlready } from '@/shared/components/sales'
import { useStepBack } from '@/shared/hooks/ui/useStepBack'
import { makeOnce } from '@/shared/utils/makeOnce'
import type { DialogName } from '../dialogs/InvoiceDialogs'
import { OrderQuestion } from '../dialogs/OrderQuestion'

interface OpenOrder {
  order: Quote
  /** Something is left that nobody has billed or ordered. */
  isOpen: boolean
}

type BilledPaper = Exclude<Paper, { kind: 'order' }>
type Answer = OpenOrder | { billedOn: BilledPaper } | Awaited<ReturnType<typeof createInvoice>>

/** What is billed as a whole is asked for first, and what a quote has sold. */
async function createUnlessBilled(from: string | null): Promise<Answer> {
  const source = parseSourceRef(from)
  const order = source?.kind === 'project' ? await orderToBill(source.id) : undefined
  if (order) return { order, isOpen: true }
  const { paper, isOpen } = await billingOfSource(from)
  if (paper?.kind === 'order') return { order: paper.quote, isOpen }
  return paper && !isOpen ? { billedOn: paper } : createInvoice(from)
}

/** An invoice in the books, or one that a sub-rental has beside them. */
const linkTo = (paper: BilledPaper) =>
  paper.kind === 'invoice'
    ? { invoice: paper.invoice }
    : {
        invoice: { id: paper.rental.id, invoiceNumber: paper.rental.invoice_number },
        to: `/subrentals?focus=rental:${encodeURIComponent(paper.rental.id)}`,
      }

/** What a new invoice asks for at once: what of its project is billed, or else who gets it. */
function firstDialogOf({ linkedProjectId, lineItems, customerSnapshot }: Invoice): DialogName | undefined {
  if (linkedProjectId && !lineItems?.length) return 'source'
  return customerSnapshot?.name ? undefined : 'customer'
}

const createOnce = makeOnce(createInvoice)
const createAgainOnce = makeOnce((from: string | null) => createInvoice(from, { isAgain: true }))
const askOnce = makeOnce(createUnlessBilled)

/** Makes a draft from what the address names, and goes on to it. */
export default function AccountingInvoiceNewRoute() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const stepBack = useStepBack()
  const [params] = useSearchParams()
  const from = params.get('from')
  const [refusal, setRefusal] = useState<string | null>(null)
  const [billedOn, setBilledOn] = useState<BilledPaper | null>(null)
  const [order, setOrder] = useState<OpenOrder | null>(null)
  /** Somebody wants another invoice: of what is open, or of all once more. */
  const [wanted, setWanted] = useState<'rest' | 'again' | null>(null)
  const source = parseSourceRef(from)
  const quoteId = source?.kind === 'quote' ? source.id : null
  useEffect(() => {
    if (quoteId !== null) return
    let isGone = false
    const create = wanted === 'again' ? createAgainOnce : wanted ? createOnce : askOnce
    void create(from).then((answer) => {
      if (isGone) return
      if ('order' in answer) return setOrder(answer)
      if ('billedOn' in answer) return setBilledOn(answer.billedOn)
      if ('refusal' in answer) return setRefusal(answer.refusal)
      void navigate(`/accounting/invoices/${answer.invoice.id}`, {
        replace: true,
        state: { firstDialog: firstDialogOf(answer.invoice) },
      })
    })
    return () => {
      isGone = true
    }
  }, [from, quoteId, wanted, navigate])
  // Only the quote knows what was chosen, and whether it was billed before.
  if (quoteId !== null)
    return <Navigate to={`/accounting/quotes/${quoteId}`} replace state={{ wantsInvoice: true }} />
  if (refusal) {
    return (
      <EmptyState
        illustration="search"
        title={
          refusal === 'sourceMissing'
            ? t('invoices.new.gone', 'What this invoice should be made from is not here')
            : t('invoices.new.unknown', 'Nobody can make an invoice from this address')
        }
        action={{
          label: t('invoices.new.empty', 'Begin an empty one'),
          onClick: () => {
            setRefusal(null)
            void navigate('/accounting/invoices/new', { replace: true })
          },
        }}
      />
    )
  }
  return (
    <>
      <InvoiceEditorSeeding />
      {billedOn && !wanted && (
        <BilledAlready {...linkTo(billedOn)} onAgain={() => setWanted('again')} onClose={stepBack} />
      )}
      {order && !wanted && (
        <OrderQuestion
          order={order.order}
          onElse={() => setWanted(order.isOpen ? 'rest' : 'again')}
          onClose={stepBack}
        />
      )}
    </>
  )
}

function InvoiceEditorSeeding() {
  const { t } = useTranslation()
  const title = t('invoices.editor.titleNew', 'New invoice')
  return (
    <div className="ui-card p-6" role="status">
      <SeoHead title={title} />
      <h1>{title}</h1>
      <p className="muted">{t('invoices.editor.seeding', 'Preparing a new draft…')}</p>
    </div>
  )
}
