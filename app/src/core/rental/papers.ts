import { GEAR_CATEGORIES } from '@/data/devices'
import { computeDueDate, customerSnapshotFromRental, termsOfContact } from '@/data/invoices'
import type { PdfDocuments } from '@/data/pdf'
import { inPaperLanguage } from '@/data/pdf/paperTexts'
import type { Invoice } from '@/data/records/invoices'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import {
  billOf,
  groupItemsByCategory,
  notesForRenter,
  subrentalToInvoiceLines,
  taxTreatmentOf,
} from '@/data/rental'
import { nowIso } from '@/shared/utils/plain'
import { findContact, getAddressBook, getContacts } from '../contacts'
import { businessDay, collectInvoicePaper } from '../invoices'
import { getLayoutTemplate } from '../pdf-templates'
import { getRecord } from '../records'
import { lenderOf } from './lender'
import { type NumberedDocument, numberDocument } from './numbers'

/** All papers of a sub-rental speak the language of its customer, else that of the business. */
export const paperLanguageOf = (rental: RentalTransaction) => {
  const lender = lenderOf(rental)
  return customerSnapshotFromRental(rental, getAddressBook(), lender).customerLanguage ?? lender.language
}

/** A group that is called like a category of the library speaks the language of the paper; other names stay. */
export async function withPaperGroups(
  rental: RentalTransaction,
  language: string,
): Promise<RentalTransaction> {
  const { categories } = rental
  if (!categories?.length) return rental
  const namesIn = (locale: string) =>
    inPaperLanguage(locale, (t) =>
      GEAR_CATEGORIES.map(({ slug, label }) => t(`gearCategories.${slug}`, label)),
    )
  const [onPaper, ...known] = await Promise.all([language, 'en', 'de'].map(namesIn))
  const paperName = (name = '') => {
    const place = known.map((names) => names.indexOf(name)).find((index) => index >= 0)
    return (place !== undefined && onPaper?.[place]) || name
  }
  return { ...rental, categories: categories.map((group) => ({ ...group, name: paperName(group.name) })) }
}

/** The sub-rental as invoices are written, so that it prints and exports like any other. */
export async function asInvoice(rental: RentalTransaction, document: NumberedDocument): Promise<Invoice> {
  const issuer = lenderOf(rental)
  const customerSnapshot = customerSnapshotFromRental(rental, getAddressBook(), issuer)
  const language = paperLanguageOf(rental)
  const taxTreatment = taxTreatmentOf(rental) ?? 'standard'
  const stamp = document === 'quote' ? rental.quoted_at : rental.invoiced_at
  const invoiceDate = businessDay(stamp || nowIso())
  const terms = termsOfContact(findContact(rental.contact_id), getContacts())
  const preset = terms.paymentTermsPreset ?? issuer.paymentTermsPreset
  const reference = rental.buyer_reference || rental.renter_reference || terms.customerReference
  return {
    id: rental.id,
    status: 'finalized',
    ...(issuer.companyId && { companyId: issuer.companyId }),
    invoiceNumber: rental[`${document}_number`] ?? '',
    invoiceDate,
    dueDate: computeDueDate({ invoiceDate, preset }),
    customerSnapshot: { ...customerSnapshot, customerLanguage: language },
    ...(reference && { customerReference: reference }),
    currency: rental.currency || issuer.currency,
    taxTreatment,
    ...(taxTreatment === 'reverse_charge' && { intraCommunityKind: 'services' as const }),
    leistungsdatumStart: rental.start_date || null,
    leistungsdatumEnd: rental.end_date || rental.start_date || null,
    linkedSourceNameSnapshot: rental.name || null,
    lineItems: await inPaperLanguage(language, (t) => subrentalToInvoiceLines(rental, issuer.taxRate, t)),
  }
}

/** What a quote or an invoice is made from. */
export async function collectSubrentalPaper(
  rental: RentalTransaction,
  document: NumberedDocument,
): Promise<PdfDocuments['subrental']> {
  const invoice = await asInvoice(rental, document)
  const source = await collectInvoicePaper(invoice)
  const stamp = document === 'quote' ? rental.quoted_at : rental.invoiced_at
  const { lines } = billOf(rental)
  const notes = notesForRenter(rental)
  const language = source.contents.language ?? 'de'
  const { categories } = await withPaperGroups(rental, language)
  const groups = await inPaperLanguage(language, (t) =>
    groupItemsByCategory(lines, categories, {
      uncategorizedLabel: t('subrentals.form.uncategorized', 'Uncategorized'),
    }),
  )
  const heads = new Map(groups.map(({ items, name, notes }) => [items[0]?.id, { name, notes }]))
  const hasGroups = groups.some(({ isUncategorized }) => !isUncategorized)
  return {
    ...source,
    contents: { ...source.contents, ...(stamp && { renderedAt: stamp }) },
    layout: document === 'quote' ? getLayoutTemplate(invoice, 'quote') : (source.layout ?? null),
    kind: document,
    lines: lines.map(({ id, discountPct }) => {
      const heading = hasGroups && heads.get(id)
      return {
        ...(heading && { heading }),
        lineDiscount: discountPct ? { type: 'percent', value: discountPct } : null,
      }
    }),
    ...(notes && { notes }),
    ...(document === 'quote' && rental.deposit_amount && { deposit: rental.deposit_amount }),
  }
}

/** Numbers the document and writes down what it charges. Answers the sub-rental as the paper prints it. */
export function prepareDocument(
  id: string,
  document: NumberedDocument,
  { isNew = false }: { isNew?: boolean } = {},
): RentalTransaction | undefined {
  const rental = getRecord(rentalTransactions, id)
  if (!rental) return undefined
  const { subtotal, tax, total } = billOf(rental)
  return numberDocument(id, document, {
    isNew,
    subtotal,
    tax_amount: tax,
    total_amount: total,
    ...(document === 'invoice' && { final_total: total }),
  })
}
