import { useRef } from 'react'
import { useNavigate } from 'react-router'
import { buildCreateFromSourceRoute } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'

interface InvoiceQuestionProps {
  rental: RentalTransaction
  /** The one in the books that bills this rental, by itself or by a quote. */
  known: Invoice | undefined
  onMakeHere: () => void
  onClose: () => void
}

/** Whoever keeps books writes the invoice there: one of the rental alone doesn't count in them. */
export function InvoiceQuestion({ rental, known, onMakeHere, onClose }: InvoiceQuestionProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  // Whoever presses Enter at once must not bill it twice, nor beside the books.
  const safeChoice = useRef<HTMLButtonElement>(null)
  const inBooks = known
    ? `/accounting/invoices/${encodeURIComponent(known.id)}`
    : buildCreateFromSourceRoute('invoice', { kind: 'subrental', sourceId: rental.id })
  const number = known?.invoiceNumber || t('invoices.sources.aDraft', 'a draft')
  return (
    <Dialog
      isOpen
      title={
        known
          ? t('invoices.billed.title', 'This is on {number} already', { number })
          : t('subrentals.invoice.where', 'Where do you want the invoice?')
      }
      onClose={onClose}
      initialFocus={safeChoice}
      actions={
        <>
          <Button
            onClick={() => {
              onClose()
              onMakeHere()
            }}
          >
            {known
              ? t('subrentals.invoice.another', 'Make another one here')
              : t('subrentals.invoice.here', 'Only make the PDF')}
          </Button>
          <Button ref={safeChoice} variant="primary" onClick={() => void navigate(inBooks)}>
            {known
              ? t('subrentals.invoice.open', 'Open it')
              : t('subrentals.invoice.books', 'Write it in Invoices')}
          </Button>
        </>
      }
    >
      <p>
        {known
          ? t('invoices.billed.text', 'Another invoice would ask your customer for the same once more.')
          : t(
              'subrentals.invoice.whereText',
              'In Invoices it gets a number of your books, and counts there. The PDF alone does not.',
            )}
      </p>
    </Dialog>
  )
}
