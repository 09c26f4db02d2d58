import { computeTotals } from '@common/sales/totals'
import { useEffect, useMemo, useState } from 'react'
import { loadBankRecords } from '@/core/banking'
import { withPriceOfPayment } from '@/core/invoices'
import { openHistory, updateRecord } from '@/core/records'
import {
  computeDueDate,
  followServiceEnd,
  serviceLinesOf,
  withDeductionsMarked,
  withQuotedDiscount,
  withTotals,
} from '@/data/invoices'
import { type CustomerSnapshot, type Invoice, invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import type { LineEdit } from '@/shared/components/sales'
import { showToast } from '@/shared/services/showToast'
import { useInvoiceEditorLock } from './useInvoiceEditorLock'

type Fields = Partial<Invoice>

/** What follows from the other fields. A due date that somebody typed stays. */
function settled(invoice: Invoice, changed: Fields): Invoice {
  const { invoiceDate, paymentTermsPreset: preset, lineItems = [] } = invoice
  const followsTerms = preset !== 'custom' && ('invoiceDate' in changed || 'paymentTermsPreset' in changed)
  return withTotals({
    ...invoice,
    lineItems: withDeductionsMarked(lineItems),
    ...(followsTerms && { dueDate: computeDueDate({ invoiceDate, preset }) }),
  })
}

/** An open invoice and the ways to change it, as long as it is a draft that this window holds. */
export function useInvoiceModel(invoice: Invoice, onCancel: () => void) {
  const { t } = useTranslation()
  const { id, status = 'draft', lineItems, globalDiscount, taxTreatment, subtotal, paymentId } = invoice
  const lock = useInvoiceEditorLock(id, { onCancel, asks: status === 'draft' })
  useEffect(() => {
    openHistory(id)
    return () => openHistory(null)
  }, [id])

  useEffect(() => {
    if (paymentId) void loadBankRecords()
  }, [paymentId])

  const [serviceEnd] = useState(() => followServiceEnd(invoice, serviceLinesOf))

  const edits = useMemo(() => {
    const step = { description: t('invoices.editor.step', 'Edit invoice'), history: id }
    const change = (edit: (current: Invoice) => Fields, field?: string) => {
      let hasMoved = false
      updateRecord(
        invoices,
        id,
        (current): Invoice => {
          if (current.status !== 'draft') return current
          const { currency = current.currency, ...fields } = edit(current)
          // An exchange rate is one of the currency that it was entered for.
          const money = currency !== current.currency && { currency, fxRate: null }
          const edited = { ...current, ...fields, ...money, ...serviceEnd(current, fields) }
          const next = withPriceOfPayment(current, edited)
          const quoted = withQuotedDiscount(current, next)
          hasMoved = quoted !== next
          return settled(quoted, fields)
        },
        { ...step, ...(field && { field }) },
      )
      if (hasMoved) {
        showToast({
          message: t(
            'invoices.editor.discountMoved',
            'The discount of the quote stays with what was quoted.',
          ),
        })
      }
    }
    return {
      set: (fields: Fields) => change(() => fields, Object.keys(fields).join()),
      setCustomer: (fields: CustomerSnapshot) =>
        change(({ customerSnapshot }) => ({ customerSnapshot: { ...customerSnapshot, ...fields } })),
      editLines: (edit: LineEdit) =>
        change((current) => ({ lineItems: edit(current.lineItems ?? []) }), edit.field),
      change,
      /** Notes and tags stay open in every status. */
      annotate: (fields: Pick<Invoice, 'notes' | 'tags'>) => void updateRecord(invoices, id, fields, step),
    }
  }, [id, t, serviceEnd])
  const totals = useMemo(
    () => computeTotals({ lineItems, globalDiscount, taxTreatment, status, subtotal }),
    [lineItems, globalDiscount, taxTreatment, status, subtotal],
  )
  // On a slow network the answer takes a while: most often nobody else has the invoice.
  const mayEdit = lock.isLockHolder || lock.lockState === 'acquiring'
  return { ...edits, invoice, totals, lock, isReadOnly: status !== 'draft' || !mayEdit }
}

export type InvoiceModel = ReturnType<typeof useInvoiceModel>
