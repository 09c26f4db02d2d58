/*
 * Asks for a net amount and an optional description, and creates a down payment invoice for the
 * same order from them. Submitting finds or derives the chain that ties the invoices of the order
 * together, counts the down payments already in it, and names the new one in the language of the
 * paper. The chain is stored on the draft before the new invoice is created and opened.
 */
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { getIssuer } from '@/core/companies'
import { createDownPayment } from '@/core/invoices'
import { getLoaded, updateRecord } from '@/core/records'
import { downPaymentName, downPaymentsIn } from '@/data/invoices'
import { inPaperLanguage } from '@/data/pdf/paperTexts'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { FormDialog, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { currencyUnit } from '@/shared/utils/readAmount'
import { stableId } from '@/shared/utils/stableId'

/** Bills a part before the work is done. The draft it begins with becomes the closing invoice of the order. */
export function DownPaymentDialog({ invoice, onClose }: { invoice: Invoice; onClose: () => void }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [netAmount, setNetAmount] = useState<number | null>(null)
  const [description, setDescription] = useState('')
  const { currency = 'EUR', customerSnapshot } = invoice
  const create = async () => {
    // No amount, zero and a negative amount end here, before anything is written.
    if (!netAmount || netAmount <= 0) return false
    // Down payments that two devices write apart from each other belong to one order, or the last invoice would miss some.
    const chainId = invoice.chainId ?? stableId(`order of invoice ${invoice.id}`)
    // The new one is numbered after those already in the stored chain: with two down payments
    // there, it becomes the third.
    const abschlagIndex = downPaymentsIn(getLoaded(invoices), invoice.chainId).length + 1
    // The paper speaks the customer's language where one is recorded, otherwise that of the
    // issuer.
    const language = customerSnapshot?.customerLanguage ?? getIssuer(invoice).language
    const name = await inPaperLanguage(language, (words) => downPaymentName(words, abschlagIndex))
    // Only a draft that has no chain yet is updated. The chain id is derived from the invoice id,
    // so a second run over the same invoice gives the same chain, and the new invoice receives it
    // below in either case.
    if (!invoice.chainId && invoice.status === 'draft')
      updateRecord(invoices, invoice.id, { chainId }, { isAutomatic: true })
    // A blank description is filtered out, so the text is then just the name, without an empty
    // second line.
    const created = createDownPayment({
      netAmount,
      abschlagIndex,
      invoice: { ...invoice, chainId },
      description: [name, description.trim()].filter(Boolean).join('\n'),
    })
    void navigate(`/accounting/invoices/${created.id}`)
    return true
  }
  return (
    <FormDialog
      form={{ isChanged: netAmount !== null || description.trim() !== '', submit: create }}
      title={t('invoices.downPayment.title', 'Bill a part in advance')}
      description={t(
        'invoices.downPayment.text',
        'The customer gets an invoice of its own for it. Once it is paid, the final invoice takes it off.',
      )}
      action={t('invoices.downPayment.action', 'Write down payment')}
      onClose={onClose}
    >
      <AmountField
        label={t('invoices.downPayment.amount', 'Net amount')}
        suffix={currencyUnit(currency)}
        value={netAmount}
        onChange={setNetAmount}
      />
      <TextField
        label={t('invoices.downPayment.for', 'For')}
        placeholder={t('invoices.downPayment.example', 'First half of the shoot')}
        value={description}
        onChange={setDescription}
      />
    </FormDialog>
  )
}
