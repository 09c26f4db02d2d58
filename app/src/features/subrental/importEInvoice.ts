import { roundMoney } from '@common/money'
import { readEInvoice } from '@/data/e-invoices'
import { customerOfEInvoice, linesOfEInvoice } from '@/data/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { rentalDaysOf } from '@/data/rental'
import { countryName } from '@/shared/utils/countries'
import { generateId } from '@/shared/utils/generateId'

const mostBytes = 2 * 1024 * 1024

type Imported = { transaction: Omit<RentalTransaction, 'id'> } | { fault: 'tooLarge' | 'unreadable' }

/** A draft with what an e-invoice says: its total stays until a line changes. */
export async function importEInvoice(file: File, locale: string): Promise<Imported> {
  if (file.size > mostBytes) return { fault: 'tooLarge' }
  const answer = await readEInvoice(await file.arrayBuffer(), file.type || 'application/xml')
  if ('fault' in answer) return { fault: 'unreadable' }
  const { document } = answer
  const buyer = customerOfEInvoice(document.buyer)
  const taxRate = document.taxBreakdown[0]?.ratePercent ?? 19
  const lines = linesOfEInvoice(document, { taxRate, description: document.invoiceNumber ?? '' })
  const day = document.issueDate ?? ''
  const { start, end } = document.servicePeriod ?? { start: day, end: day }
  const days = rentalDaysOf({ start_date: start, end_date: end })
  const { street, postalCode, city, countryCode } = buyer
  return {
    transaction: {
      status: 'draft',
      renter_name: document.buyer.name?.trim() ?? '',
      renter_email: buyer.email ?? '',
      renter_address: [
        street,
        `${postalCode} ${city}`.trim(),
        countryCode && countryName(countryCode, locale),
      ]
        .filter(Boolean)
        .join('\n'),
      renter_vat_id: buyer.ustIdNr ?? '',
      ...(document.buyerReference && { buyer_reference: document.buyerReference }),
      start_date: start,
      end_date: end,
      currency: document.currency || 'EUR',
      items: lines.map(({ description = '', quantity = 1, unitPrice = 0 }, index) => {
        // Prices here are for one day. An invoice counts units, or the days of all units together.
        const ofDays = quantity % days ? 1 : quantity / days
        const units = document.lineItems[index]?.unit === 'DAY' ? ofDays : quantity
        const net = document.lineItems[index]?.lineNet || quantity * unitPrice
        const price = roundMoney(net / (units * days))
        return { id: generateId(), name: description, quantity: units, price, discount: 0 }
      }),
      tax_rate: taxRate,
      tax_treatment: document.reverseCharge ? 'reverse_charge' : 'standard',
      subtotal: document.taxBasisTotal,
      tax_amount: document.taxTotal,
      total_amount: document.grandTotal,
      ...(document.notes && { notes: document.notes }),
    },
  }
}
