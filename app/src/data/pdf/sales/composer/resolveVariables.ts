/*
 * Gives the texts of a layout their values. The payload is first turned into a flat table from
 * variable names to finished texts, with days and sums already written for the language of the
 * paper. A text is then picked by language and its double braces are replaced from that table in a
 * single pass, so braces inside a value stay as they are. A name the table doesn't hold itself, or
 * one without a value, becomes an empty text.
 */
import type { I18nText } from '@/data/pdf-templates'
import type { VariableName } from '@/data/pdf-templates/variables'
import { formatSum } from '@/shared/utils/readAmount'
import type { Paper } from '../../pdfDocument'
import type { ComposerPayload } from '../composerPayload'
import { particularsOf } from '../particulars'
import { customerOf, sellerLines, sellerName } from '../parties'

export type TextVariables = Readonly<Record<string, string | undefined>>

/** What texts of a layout may name. Nothing else is ever looked up. */
export function resolveVariables(
  payload: ComposerPayload,
  paper: Paper,
): Readonly<Record<VariableName, string | undefined>> {
  const { profile = {}, project, currency = 'EUR', invoice = {} } = payload
  const { t, locale } = paper
  const customer = customerOf(payload)
  const { date, due, service } = particularsOf(payload, paper)
  // A missing sum is written as 0 in the paper's currency, not left blank.
  const money = (amount = 0) => `${formatSum(amount, locale)} ${currency}`
  // A number the seller doesn't have leaves an empty or undefined entry here, which is filtered
  // out before joining, so no separator stands alone.
  const taxIds = [
    profile.steuernummer && `${t('invoice.pdf.taxNumber', 'Tax number')} ${profile.steuernummer}`,
    profile.ustIdNr && `${t('invoice.pdf.vatId', 'VAT ID')} ${profile.ustIdNr}`,
  ]
  // The return type asks for each known variable name, so a name added to the list of variables
  // doesn't compile until it has an entry here.
  return {
    'customer.name': customer.name,
    'customer.contact': customer.contact,
    'customer.street': customer.street,
    'customer.postalCode': customer.postalCode,
    'customer.city': customer.city,
    'customer.email': customer.email,
    'customer.customerNumber': customer.customerNumber,
    'customer.vatId': customer.ustIdNr,
    'profile.companyName': sellerName(profile),
    'profile.contactPerson': profile.contactPerson,
    'profile.address': sellerLines(profile, locale).slice(1).join(', '),
    'profile.email': profile.email,
    'profile.phone': profile.phone,
    'profile.iban': profile.iban,
    'profile.bic': profile.bic,
    'profile.taxNumber': profile.steuernummer,
    'profile.vatId': profile.ustIdNr,
    'profile.taxIds': taxIds.filter(Boolean).join(' · '),
    'project.name': project?.name,
    'project.code': project?.code,
    'project.shootingDates': project?.shootingDates,
    'invoice.number': invoice.invoiceNumber,
    'invoice.date': date.value,
    'invoice.dueDate': due.value,
    'invoice.serviceDate': service.value,
    'invoice.reference': invoice.customerReference ?? '',
    'invoice.subtotal': money(payload.subtotal),
    'invoice.taxAmount': money(payload.taxAmount),
    'invoice.total': money(payload.total),
  }
}

/** A plain text as it stands, or the one in the language of the paper. */
export function pickLocale(text: I18nText | string | null | undefined, locale: string): string {
  // A plain string has no languages to choose from and is returned even if it is blank; null and
  // undefined become an empty text.
  if (!text || typeof text === 'string') return text ?? ''
  // Any locale but "en" reads German first.
  const [own, other] = locale === 'en' ? [text.en, text.de] : [text.de, text.en]
  // A blank text counts as not written, so { de: 'Danke', en: ' ' } gives "Danke" on an English
  // paper.
  return own?.trim() ? own : (other ?? '')
}

/** Values come in as they are: what looks like a variable in them is none. */
export const fillVariables = (text: string, variables: TextVariables): string =>
  text.replace(/\{\{\s*([^{}]*?)\s*\}\}/g, (_, name: string) =>
    Object.hasOwn(variables, name) ? (variables[name] ?? '') : '',
  )
