/*
 * Builds recipient, subject and plain text of the mail for a written letter. Words come from
 * copyOf, amounts from demandsOf and small lines from notesOf; a business's template for the stage
 * can replace subject and body, each on its own.
 */
import { fillPlaceholders } from '@/i18n/lookup'
import { formatCurrency } from '@/shared/utils/currency'
import { dateForCustomer } from '@/shared/utils/paperDates'
import { isRecord } from '@/shared/utils/plain'
import { copyOf, demandsOf, notesOf, type WrittenLetter } from './letterContents'
import type { Language } from './letterCopy'

/** The words of a business for the mail of one stage. Each text may be empty. */
export interface MahnungTemplate {
  id: string
  stageIndex: number
  subject: Partial<Record<Language, string>>
  body: Partial<Record<Language, string>>
}

/**
 * The list is untyped, so isRecord guards the property access. The first match wins.
 */
export const templateOf = (templates: readonly unknown[], stage: number): MahnungTemplate | undefined =>
  (templates as readonly MahnungTemplate[]).find((one) => isRecord(one) && one.stageIndex === stage)

/** Whether a template says anything. */
export const hasText = (template: MahnungTemplate | undefined): boolean =>
  [template?.subject, template?.body].some((texts) => Object.values(texts ?? {}).some((text) => text?.trim()))

/** The mail that brings a letter: it names the same amounts as the paper. */
export function letterMail(letter: WrittenLetter, templates: readonly unknown[] = []) {
  const copy = copyOf(letter)
  const { title, about, language, payUntil, paper } = letter.sourcePayload
  const money = (amount: number) => formatCurrency(amount, about.currency ?? 'EUR', { locale: language })
  const number = about.invoiceNumber ?? ''
  const template = templateOf(templates, letter.stage)
  // A missing or blank text ends up empty, which lets the `||` below fall back to the standard
  // words.
  const own = (texts: MahnungTemplate['subject'] | undefined) =>
    fillPlaceholders(texts?.[language]?.trim() ?? '', {
      invoiceNumber: number,
      customerName: about.customerSnapshot?.name ?? '',
      stageName: title,
    })
  const sender = paper.seller?.contactPerson || paper.seller?.companyName || ''
  // The open amount and the total have a line even at 0, so two lines mean that nothing was added
  // and the reference already says it all. With 100 open and a fee of 5 there are three, and they
  // are listed.
  const amounts = demandsOf(letter, copy).map(({ label, amount }) => `${label}: ${money(amount)}`)
  const text = [
    copy.salutation,
    copy.opening,
    [
      fillPlaceholders(copy.reference, {
        number,
        date: dateForCustomer(about.invoiceDate, language),
        amount: money(letter.grossOutstanding ?? 0),
      }),
      ...(amounts.length > 2 ? amounts : []),
    ].join('\n'),
    notesOf(letter, copy).join('\n'),
    fillPlaceholders(copy.paymentSentence, { date: dateForCustomer(payUntil, language) }),
    `${copy.closingLine}\n${sender}`,
  ]
  // A template's body replaces the whole text, amounts included. Otherwise empty parts, such as
  // absent notes, are dropped so that no double gap remains.
  return {
    to: about.customerSnapshot?.email ?? '',
    subject: own(template?.subject) || fillPlaceholders(copy.subject, { title, number }),
    text: own(template?.body) || text.filter(Boolean).join('\n\n'),
  }
}
