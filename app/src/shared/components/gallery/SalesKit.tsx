/*
 * Shows the sales components together on sample invoice lines. Lines, price display, notes and
 * terms are local state of `SalesKit`. With each drawing the lines and terms are joined for
 * `useInvoiceTotals`, so an edit in the table or in tax and discount also reaches the totals
 * above.
 */
import { useState } from 'react'
import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'
import {
  LineTable,
  LockedFieldHint,
  NotesField,
  type PriceDisplay,
  PriceDisplayToggle,
  TaxAndDiscount,
  TotalsSlate,
  useInvoiceTotals,
} from '../sales'

const workdays: InvoiceLineItem = {
  id: 'days',
  sourceRef: { kind: 'timesheet', id: 't' },
  unit: 'day',
  taxRate: 19,
  description: 'Drehtage, 1st AC, A-Cam\n2. bis 13.2., je bis 10 Stunden',
  quantity: 10,
  unitPrice: 480,
}
const kit: InvoiceLineItem = {
  id: 'kit',
  unit: 'flat',
  quantity: 1,
  unitPrice: 900,
  taxRate: 19,
  description: 'Fokus-Kit mit Wagen',
  lineDiscountType: 'percent',
  lineDiscountValue: 10,
}
/** Number of lines: `?lines=200` shows a long paper. */
const count = Number(new URLSearchParams(location.search).get('lines') ?? 2)
/**
 * The first two lines are `workdays` and `kit`; each further one copies `workdays` with its own id
 * and a broken quantity: index 2 gives 2.5 days at 480. A `lines` that is no number, or is below
 * 1, leaves the list empty.
 */
const lines = Array.from({ length: count }, (_, index) => {
  if (index < 2) return index ? kit : workdays
  return { ...workdays, id: `line ${index}`, quantity: index + 0.5 }
})

export function SalesKit() {
  const [lineItems, setLines] = useState<readonly InvoiceLineItem[]>(lines)
  const [display, setDisplay] = useState<PriceDisplay>('netto')
  const [notes, setNotes] = useState('')
  const [terms, setTerms] = useState<Partial<Invoice>>({ customerSnapshot: { countryCode: 'AT' } })
  const totals = useInvoiceTotals({ ...terms, lineItems })
  // Terms without a `taxTreatment` count as standard, so the table starts out taxed.
  const isTaxFree = (terms.taxTreatment ?? 'standard') !== 'standard'
  return (
    <>
      <div className="flex items-center gap-3">
        <PriceDisplayToggle value={display} onChange={setDisplay} />
        <LockedFieldHint />
      </div>
      <div className="my-2">{totals && <TotalsSlate totals={totals} currency="EUR" />}</div>
      <div className="ui-card my-2 max-md:-mx-3.5">
        <LineTable
          lines={lineItems}
          onEdit={setLines}
          currency="EUR"
          display={display}
          isTaxFree={isTaxFree}
        />
      </div>
      <TaxAndDiscount record={terms} onChange={(patch) => setTerms({ ...terms, ...patch })} />
      <NotesField value={notes} onChange={setNotes} />
    </>
  )
}
