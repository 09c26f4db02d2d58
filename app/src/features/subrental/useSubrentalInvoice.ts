import { useState } from 'react'
import { useNavigate } from 'react-router'
import { getIssuer } from '@/core/companies'
import { getRecord } from '@/core/records'
import {
  cancelSubrentalInvoice,
  collectIssuedPaper,
  dropThumbnail,
  issueSubrentalInvoice,
  keepThumbnail,
  type PaperDoubts,
  readPaperDoubts,
  replaceSubrentalInvoice,
  taxSubrentalAs,
} from '@/core/rental'
import { missingOfIssuer } from '@/data/companies'
import type { Invoice } from '@/data/records/invoices'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { showToast } from '@/shared/services/showToast'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { IssueWay } from './detail/IssueQuestion'

/** The invoice for people, or its file for programs alone. */
type InvoiceForm = 'invoice' | 'xml'
export type AskedForm = 'quote' | InvoiceForm

export interface AskedPaper extends PaperDoubts {
  rental: RentalTransaction
  form: AskedForm
}

/** Makes the quotes and invoices of sub-rentals, and first asks what can't be taken back afterwards. */
export function useSubrentalInvoice(makeQuote: (id: string) => Promise<void>) {
  const { t, locale } = useTranslation()
  const navigate = useNavigate()
  const [asked, setAsked] = useState<AskedPaper | null>(null)

  const savePaper = async (invoice: Invoice) => {
    const { makeDocument } = await import('@/data/pdf')
    const data = await collectIssuedPaper(invoice)
    const file = await makeDocument('subrental', data.contents.language ?? locale, data)
    const start = invoice.isStorno ? 'Cancellation' : 'Invoice'
    const { status } = await saveFile(file, `${start}_${invoice.invoiceNumber}.pdf`)
    return { file, status }
  }

  const saveXml = async (invoice: Invoice) => {
    const { writeEInvoice } = await import('./documents/writeEInvoice')
    const xml = writeEInvoice(await collectIssuedPaper(invoice))
    if (xml) return exportFile(xml, `Invoice_${invoice.invoiceNumber}.xml`)
    showToast({
      type: 'warning',
      message: t(
        'subrentals.document.taxNumber',
        'Programs ask for tax numbers: enter yours under Business details in the settings, and that of a buyer abroad with the renter.',
      ),
    })
  }

  const noteSaved = (status: string, invoice: Invoice) => {
    if (missingOfIssuer(getIssuer(invoice)).length) {
      showToast({
        type: 'warning',
        message: t('subrentals.invoice.noSeller', 'The invoice lacks your name, address or tax number.'),
        action: {
          label: t('subrentals.invoice.enterSeller', 'Enter them'),
          onClick: () => void navigate('/settings/accounting/issuer'),
        },
      })
    } else if (status === 'saved')
      showToast({ type: 'success', message: t('subrentals.document.saved', 'PDF downloaded successfully.') })
  }

  const saveInvoice = async (id: string, form: InvoiceForm) => {
    const before = getRecord(rentalTransactions, id)
    const invoice = await issueSubrentalInvoice(id)
    const rental = getRecord(rentalTransactions, id)
    if (!invoice || !rental) return
    if (form === 'xml') return saveXml(invoice)
    const { file, status } = await savePaper(invoice)
    // The slot shows the paper as it was issued, and says what has changed since.
    const isNew = before?.issuedInvoices !== rental.issuedInvoices
    if (isNew || !rental.documentThumbnails?.invoice) await keepThumbnail(rental, 'invoice', file)
    noteSaved(status, invoice)
  }

  const replaceInvoice = async (id: string, form: InvoiceForm) => {
    const [cancellation, invoice] = await replaceSubrentalInvoice(id)
    const rental = getRecord(rentalTransactions, id)
    if (!cancellation || !invoice || !rental) return
    await savePaper(cancellation)
    const { file } = await savePaper(invoice)
    await keepThumbnail(rental, 'invoice', file)
    if (form === 'xml') {
      await saveXml(cancellation)
      await saveXml(invoice)
    }
    showToast({
      type: 'success',
      message: t(
        'subrentals.issued.done',
        '{cancellation} takes the old invoice back. The new one is {number}.',
        {
          cancellation: cancellation.invoiceNumber ?? '',
          number: invoice.invoiceNumber ?? '',
        },
      ),
    })
  }

  const cancelInvoice = async ({ id, invoice_number: number = '' }: RentalTransaction) => {
    const cancellation = await cancelSubrentalInvoice(id)
    if (!cancellation) return
    await dropThumbnail(id, 'invoice')
    await savePaper(cancellation)
    showToast({
      type: 'success',
      message: t('invoices.cancel.done', '{number} is canceled by {storno}', {
        number,
        storno: cancellation.invoiceNumber ?? '',
      }),
    })
  }

  const make = (id: string, form: AskedForm) => (form === 'quote' ? makeQuote(id) : saveInvoice(id, form))

  return {
    asked,
    forget: () => setAsked(null),
    savePaper,
    cancelInvoice,
    make: async (rental: RentalTransaction, form: AskedForm) => {
      const doubts = await readPaperDoubts(rental.id, form === 'quote' ? 'quote' : 'invoice')
      if (doubts.changed || doubts.tax || doubts.isWithoutAddress) setAsked({ rental, form, ...doubts })
      else await make(rental.id, form)
    },
    answer: async (question: AskedPaper, way: IssueWay) => {
      const { rental, form, tax, isWithoutAddress } = question
      // One question follows the other: what has changed, the address, the tax.
      if (way === 'anew' && isWithoutAddress) return setAsked({ ...question, changed: null })
      if (way === 'withoutAddress' && tax) return setAsked({ ...question, isWithoutAddress: false })
      setAsked(null)
      const isReplaced = way === 'withoutAddress' && rental.invoice_number?.trim()
      if (form !== 'quote' && (way === 'anew' || isReplaced)) return replaceInvoice(rental.id, form)
      if (way === 'usualTax' && tax) taxSubrentalAs(rental.id, tax.usual)
      await make(rental.id, form)
    },
  }
}
