import { useEffect, useMemo, useState } from 'react'
import { findContact } from '@/core/contacts'
import { customerFrom, followCustomer } from '@/core/quotes'
import { openHistory, updateRecord } from '@/core/records'
import { followServiceEnd } from '@/data/invoices'
import {
  crewAfterLines,
  dayLinesOf,
  daysOfService,
  editQuoteLines,
  perDiemsAfterCrew,
  withDepositBeforeWork,
  withMarkup,
  withQuoteTotals,
} from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import type { CustomerSnapshot } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import type { LineEdit } from '@/shared/components/sales'

type Fields = Partial<Quote>

/** A signature stands for what was signed: it has to go before anything changes. */
const isOpen = ({ status = 'draft', numberRequestedAt, signatureEnvelope }: Quote) =>
  signatureEnvelope?.status !== 'signed' &&
  (status === 'draft' || (status === 'pending' && !numberRequestedAt))

/** An open quote and the ways to change it, until somebody has asked for its number. */
export function useQuoteModel(quote: Quote) {
  const { t } = useTranslation()
  const { id } = quote
  useEffect(() => {
    openHistory(id)
    return () => openHistory(null)
  }, [id])
  const [serviceEnd] = useState(() => followServiceEnd(quote, dayLinesOf))
  const edits = useMemo(() => {
    const step = { description: t('quotes.editor.step', 'Edit quote'), history: id }
    const change = (edit: (current: Quote) => Fields, field?: string) =>
      void updateRecord(
        customerQuotes,
        id,
        (current): Quote => {
          if (!isOpen(current)) return current
          const fields = edit(current)
          const edited = { ...current, ...fields, ...serviceEnd(current, fields) }
          return withQuoteTotals(withDepositBeforeWork(edited, current))
        },
        { ...step, ...(field && { field }) },
      )
    return {
      change,
      set: (fields: Fields) => change(() => fields, Object.keys(fields).join()),
      setCustomer: (fields: CustomerSnapshot) =>
        change((current) => followCustomer({ ...current.customerSnapshot, ...fields }, current)),
      chooseCustomer: (contactId: string) => {
        const contact = findContact(contactId)
        if (contact) change((current) => customerFrom(contact, current))
      },
      editLines: (edit: LineEdit) =>
        change((current) => {
          const lines = editQuoteLines(current.lineItems, edit, daysOfService(current))
          const crewLines = crewAfterLines(current.crewLines ?? [], lines, current)
          return { lineItems: perDiemsAfterCrew(lines, current, crewLines), crewLines }
        }, edit.field),
      setMarkup: (markupPercent: number | null, usual: number) =>
        change(({ lineItems = [] }) => ({
          markupPercent,
          lineItems: withMarkup(lineItems, markupPercent ?? usual),
        })),
    }
  }, [id, t, serviceEnd])
  return { ...edits, quote, isReadOnly: !isOpen(quote) }
}

export type QuoteModel = ReturnType<typeof useQuoteModel>
