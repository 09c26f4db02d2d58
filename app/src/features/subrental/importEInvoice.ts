import { readEInvoice } from '@/data/e-invoices'
import { customerOfEInvoice, linesOfEInvoice } from '@/data/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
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
      ...{ start_date: day, end_date: day, currency: document.currency || 'EUR' },
      items: lines.map(({ description = '', quantity = 1, unitPrice = 0 }) => ({
        ...{ id: generateId(), name: description, quantity, price: unitPrice, discount: 0 },
      })),
      ...{ tax_rate: taxRate, tax_treatment: document.reverseCharge ? 'reverse_charge' : 'standard' },
      ...{
        subtotal: document.taxBasisTotal,
        tax_amount: document.taxTotal,
        total_amount: document.grandTotal,
      },
      ...(document.notes && { notes: document.notes }),
    },
  }
}
