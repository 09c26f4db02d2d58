import { type Issuer, renderImpressumText } from '@/data/companies'
import { buildInvoiceLetter, fillVariables, invoiceEmailVariables, isIssued } from '@/data/invoices'
import type { InvoicePayload, PaperSeller, PaperTexts } from '@/data/records/invoicePapers'
import { type Invoice, invoices } from '@/data/records/invoices'
import { type InvoiceTemplate, invoiceTemplates } from '@/data/records/invoiceTemplates'
import { formatCurrency } from '@/shared/utils/currency'
import { dateForCustomer, periodForCustomer } from '@/shared/utils/paperDates'
import { nowIso } from '@/shared/utils/plain'
import { getIssuer, isInBooksOf } from '../companies'
import { getRecord, getRecords } from '../records'
import { withProjectName } from './withProjectName'

type Language = 'de' | 'en'

const languageOf = ({ customerSnapshot }: Invoice, issuer: Issuer): Language =>
  customerSnapshot?.customerLanguage ?? issuer.language

const given = (value: string | null | undefined) => value || undefined

/** The business as a paper names it, in the language of that one. */
export function sellerOf(issuer: Issuer, language: Language): PaperSeller {
  const { name, contactPerson, street, postalCode, city, countryCode, email, phone } = issuer
  const isClub = /^VR\b/.test(issuer.registerNumber)
  const seller = {
    companyName: name,
    contactPerson,
    street,
    postalCode,
    city,
    countryCode,
    email,
    phone,
    steuernummer: given(issuer.steuernummer),
    ustIdNr: given(issuer.ustIdNr),
    [isClub ? 'vereinsregisterNr' : 'handelsregisterNr']: given(issuer.registerNumber),
    iban: given(issuer.iban),
    bic: given(issuer.bic),
    accountNumber: given(issuer.accountNumber),
    bankCode: given(issuer.bankCode),
    accountHolder: issuer.accountHolder === name ? undefined : given(issuer.accountHolder),
    // Who has no register and no managers has said it all in the fields above.
    legalNotice: issuer.managers ? renderImpressumText(issuer, language) : undefined,
  }
  return Object.fromEntries(Object.entries(seller).filter(([, value]) => value)) as PaperSeller
}

const termsIn: Record<Language, { days: string; atOnce: string; until: string }> = {
  de: { days: 'Tage', atOnce: 'sofort', until: 'bis' },
  en: { days: 'days', atOnce: 'at once', until: 'by' },
}

/** "14 days", and the day itself where somebody has chosen one. */
function termsForCustomer({ paymentTermsPreset: preset = '', dueDate }: Invoice, language: Language): string {
  const { days, atOnce, until } = termsIn[language]
  const count = /^net(\d+)$/.exec(preset)?.[1]
  if (count) return `${count} ${days}`
  if (preset !== 'custom') return preset && atOnce
  return dueDate ? `${until} ${dateForCustomer(dueDate, language)}` : ''
}

/** What texts of mails and papers can name, as a customer reads it. */
export function textVariablesOf(
  invoice: Invoice,
  issuer: Issuer = getIssuer(invoice),
): Record<string, string> {
  const { name: companyName, email } = issuer
  const locale = languageOf(invoice, issuer)
  return {
    ...invoiceEmailVariables(invoice, { companyName, email }),
    invoiceDate: dateForCustomer(invoice.invoiceDate, locale),
    dueDate: dateForCustomer(invoice.dueDate, locale),
    leistungsdatum: periodForCustomer(invoice.leistungsdatumStart, invoice.leistungsdatumEnd, locale),
    total: formatCurrency(invoice.total, invoice.currency ?? 'EUR', { locale }),
    paymentTermsLabel: termsForCustomer(invoice, locale),
  }
}

type Slot = keyof NonNullable<InvoiceTemplate['slots']>

/** The text template of the business that writes the invoice: its default one, else the first. */
function templateOf(invoice: Invoice): InvoiceTemplate | undefined {
  const own = getRecords(invoiceTemplates).filter(isInBooksOf(invoice))
  return own.find(({ isDefault }) => isDefault) ?? own[0]
}

/** The texts around an invoice, with all that they name. */
export function invoiceTexts(invoice: Invoice): Partial<Record<Slot, string>> {
  const issuer = getIssuer(invoice)
  const variables = textVariablesOf(invoice, issuer)
  const language = languageOf(invoice, issuer)
  const slots = Object.entries(templateOf(invoice)?.slots ?? {}) as [
    Slot,
    Partial<Record<Language, string>>,
  ][]
  return Object.fromEntries(
    slots.flatMap(([slot, text]) => {
      const filled = fillVariables(text[language] ?? '', variables).trim()
      return filled ? [[slot, filled]] : []
    }),
  )
}

/** The mail with which an invoice goes to its customer, in their language. */
export function invoiceLetter(invoice: Invoice): { subject: string; text: string } {
  const issuer = getIssuer(invoice)
  const variables = textVariablesOf(invoice, issuer)
  const language = languageOf(invoice, issuer)
  const standard = buildInvoiceLetter(invoice, invoiceTexts(invoice), variables, language)
  // The person's own words ask for money, which a cancellation or credit note must not do.
  if (invoice.isStorno || invoice.isCreditNote) return standard
  const { subject, bodyDe, bodyEn } = issuer.mail
  const own = { subject, text: language === 'de' ? bodyDe : bodyEn }
  return {
    subject: own.subject?.trim() ? fillVariables(own.subject, variables) : standard.subject,
    text: own.text?.trim() ? fillVariables(own.text, variables) : standard.text,
  }
}

/** Everything that a paper says besides its invoice, as it is now: it is frozen with the number. */
export function paperContentsOf(written: Invoice): InvoicePayload {
  const invoice = isIssued(written) ? written : withProjectName(written)
  const issuer = getIssuer(invoice)
  const language = languageOf(invoice, issuer)
  const { subject: _, ...texts } = invoiceTexts(invoice)
  const correctedId = invoice.creditsInvoiceId ?? invoice.cancelsInvoiceId
  const corrected = correctedId ? getRecord(invoices, correctedId) : undefined
  const { customerSnapshot, linkedSourceNameSnapshot, intraCommunityKind } = invoice
  const project = customerSnapshot?.projectNameAtCreation || linkedSourceNameSnapshot
  return {
    seller: sellerOf(issuer, language),
    texts: texts as PaperTexts,
    language,
    lawOf: issuer.countryCode,
    renderedAt: nowIso(),
    accentColor: issuer.accentColor,
    showGiroCode: issuer.showsGiroCode,
    ...(corrected?.invoiceNumber && {
      corrects: { invoiceNumber: corrected.invoiceNumber, invoiceDate: corrected.invoiceDate ?? null },
    }),
    ...(project && { linked_project_name: project }),
    invoice_date: invoice.invoiceDate ?? null,
    due_date: invoice.dueDate ?? null,
    start_date: invoice.leistungsdatumStart ?? null,
    end_date: invoice.leistungsdatumEnd ?? null,
    tax_treatment: invoice.taxTreatment ?? 'standard',
    ...(intraCommunityKind && { intra_community_kind: intraCommunityKind }),
    currency: invoice.currency ?? 'EUR',
  }
}
