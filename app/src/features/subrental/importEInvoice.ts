import { roundMoney } from '@common/money'
import { getIssuer } from '@/core/companies'
import { type EInvoiceDocument, readEInvoice } from '@/data/e-invoices'
import { customerOfEInvoice, linesOfEInvoice, treatmentOfEInvoice } from '@/data/invoices'
import { inPaperLanguage } from '@/data/pdf/paperTexts'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { rentalDaysOf, unitsForDays } from '@/data/rental'
import { countryName } from '@/shared/utils/countries'
import { generateId } from '@/shared/utils/generateId'

const mostBytes = 2 * 1024 * 1024

export interface ImportedRental {
  transaction: Omit<RentalTransaction, 'id'>
  /** The rate that papers made here charge on all of it, where the invoice has others, too. */
  onlyRate: number | null
}

type Imported =
  | (ImportedRental & {
      /** Further invoices of the same file. */
      others: readonly ImportedRental[]
    })
  | { fault: 'tooLarge' | 'unreadable' | 'creditNote' }

/** In percent; 0 where no round discount leads from the full amount to the net one. */
function discountOf(full: number, net: number): number {
  const discount = full > net && net > 0 ? roundMoney(100 - (net / full) * 100) : 0
  return roundMoney((full * (100 - discount)) / 100) === roundMoney(net) ? discount : 0
}

/** Own invoices say in each line what the sub-rental knows by its quantity and days. */
async function withoutUnits(description: string, units: number, days: number): Promise<string> {
  let name = description
  for (const language of ['de', 'en']) {
    const words = await inPaperLanguage(language, (t) => unitsForDays(t, units, days))
    name = name.replace(words, '')
  }
  return name.replace(/\s+/g, ' ').trim()
}

/** A draft of each e-invoice in a file. */
export async function importEInvoice(file: File, locale: string): Promise<Imported> {
  if (file.size > mostBytes) return { fault: 'tooLarge' }
  const answer = await readEInvoice(await file.arrayBuffer(), file.type || 'application/xml')
  if ('fault' in answer) return { fault: 'unreadable' }
  const [first, ...others] = await Promise.all(
    [answer.document, ...answer.others]
      .filter(({ documentType, grandTotal }) => documentType !== 'credit_note' && grandTotal >= 0)
      .map((document) => rentalOf(document, locale)),
  )
  return first ? { ...first, others } : { fault: 'creditNote' }
}

/** What an e-invoice says: its total stays until a line changes. */
async function rentalOf(document: EInvoiceDocument, locale: string): Promise<ImportedRental> {
  const buyer = customerOfEInvoice(document.buyer)
  // A sub-rental has one rate: that of most of its money.
  const rates = document.taxBreakdown.toSorted((a, b) => b.basis - a.basis).map((group) => group.ratePercent)
  const [taxRate = 19] = rates
  const lines = linesOfEInvoice(document, { taxRate, description: document.invoiceNumber ?? '' })
  const day = document.issueDate ?? ''
  const { start, end } = document.servicePeriod ?? { start: day, end: day }
  const days = rentalDaysOf({ start_date: start, end_date: end })
  const { street, postalCode, city, countryCode } = buyer
  return {
    onlyRate: rates.some((rate) => rate !== taxRate) ? taxRate : null,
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
      items: await Promise.all(
        lines.map(async ({ description = '', quantity = 1, unitPrice = 0 }, index) => {
          // Prices here are for one day. An invoice counts units, or the days of all units together.
          const ofDays = quantity % days ? 1 : quantity / days
          const isOfDays = document.lineItems[index]?.unit === 'DAY'
          const units = isOfDays ? ofDays : quantity
          const net = document.lineItems[index]?.lineNet || quantity * unitPrice
          const discount = isOfDays ? discountOf(quantity * unitPrice, net) : 0
          const price = discount ? unitPrice : roundMoney(net / (units * days))
          return {
            id: generateId(),
            name: await withoutUnits(description, units, days),
            quantity: units,
            price,
            discount,
          }
        }),
      ),
      tax_rate: taxRate,
      tax_treatment: treatmentOfEInvoice(document, getIssuer()),
      subtotal: document.taxBasisTotal,
      tax_amount: document.taxTotal,
      total_amount: document.grandTotal,
      ...(document.notes && { notes: document.notes }),
    },
  }
}
