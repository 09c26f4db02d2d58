/*
 * Turns a written dunning letter into the payload from which the paper is composed. Texts, sender
 * and sums all come from the letter itself, so a later print doesn't depend on the present state
 * of the invoice. `mahnungToComposerPayload` gives the base, and the fields returned after it
 * replace or complete that base. Letters sent while the former head was in use keep its look and
 * its way of counting days.
 */
import { copyOf, demandsOf, notesOf, type WrittenLetter } from '@/data/dunning'
import type { LayoutTemplate } from '@/data/pdf-templates'
import { fillPlaceholders } from '@/i18n/lookup'
import { formatCurrency } from '@/shared/utils/currency'
import { formatPdfDate } from '@/shared/utils/paperDates'
import type { Paper } from '../pdfDocument'
import type { ComposerPayload } from '../sales'
import { mahnungToComposerPayload } from '../sales/adapters/mahnung'
import { hadFormerHead } from '../sales/formerHead'

/** What the paper of a letter is made from. */
export interface MahnungDocument {
  letter: WrittenLetter
  /** Logo and signature as data addresses. */
  logo?: string | undefined
  signature?: string | undefined
  /**
   * Not read by `mahnungPayload`; it is for the caller that lays out the paper.
   */
  layout?: LayoutTemplate | null
}

/** Everything that a letter says on paper. All sums are those that were frozen in it. */
export function mahnungPayload(
  { letter, logo, signature }: MahnungDocument,
  paper: Pick<Paper, 't' | 'locale'>,
): ComposerPayload {
  const copy = copyOf(letter)
  const { about, paper: sender, title, payUntil, day } = letter.sourcePayload
  const { seller, accentColor, showGiroCode } = sender
  const { invoiceNumber, invoiceDate, currency = 'EUR', customerSnapshot, project } = about
  const { locale } = paper
  const date = (value: unknown) => formatPdfDate(value, locale)
  const payBy = date(payUntil)
  const contact = seller?.contactPerson || seller?.companyName || ''
  const number = invoiceNumber ?? ''
  // The adapter expects an invoice, so one is rebuilt from `about`. A project, if there is one, is
  // put into a copy of the customer snapshot, and the letter stays unchanged.
  const invoice = {
    id: letter.id,
    ...about,
    customerSnapshot: { ...customerSnapshot },
    ...(project && { customerSnapshot: { ...customerSnapshot, projectNameAtCreation: project } }),
  }
  const payload = mahnungToComposerPayload(
    {
      record: { mahnung: letter, invoice, title },
      ...(seller && { seller }),
      accentColor: accentColor ?? null,
      logo,
      signature,
    },
    paper,
  )
  // Decided by the time of sending, not by today, so an old letter looks the same when it is
  // printed again.
  const hasFormerHead = hadFormerHead(letter.sentAt)
  // With 18 days since the start, a newer letter prints 19 and one with the former head 18. The
  // test is for undefined because 0 is a valid count and prints as 1 or 0.
  const { daysSinceVerzugStart: since } = letter
  // The first day counts, as on the screen. Earlier letters left it out.
  const days = since === undefined || hasFormerHead ? since : since + 1
  const letterDate = {
    label: copy.letterDate.toLocaleUpperCase(locale),
    value: date(day),
    emphasis: true,
  }
  // Rows without a value are dropped at the end. A missing invoice number becomes a dash and so
  // keeps its row. The days are made a string first, since the number 0 would be dropped as well.
  const particulars = [
    ...(hasFormerHead ? [letterDate] : []),
    {
      label: hasFormerHead ? copy.invoiceNumber.toLocaleUpperCase(locale) : copy.invoiceNumber,
      value: number || '—',
    },
    { label: copy.invoiceDate, value: date(invoiceDate) },
    { label: copy.defaultStart, value: date(letter.verzugStartDate) },
    { label: copy.defaultDays, value: days === undefined ? '' : `${days}` },
    { label: copy.contact, value: contact },
  ].filter(({ value }) => value)
  // What follows `...payload` wins over the adapter. Without an invoice number there is no
  // reference sentence. The payment code is shown unless the sender turned it off with false, and
  // a withdrawn letter doesn't show it at all: there the request to pay also gives way to the
  // notice of withdrawal.
  return {
    ...payload,
    hasFormerHead,
    particulars,
    invoice: {
      ...payload.invoice,
      ...(hasFormerHead && {
        title: customerSnapshot?.name ?? '',
        subtitle: [title, number && `N° ${number}`, `${copy.stage} ${letter.stage}`]
          .filter(Boolean)
          .join(' · '),
      }),
      dueAt: payUntil,
    },
    demands: {
      reference: number
        ? fillPlaceholders(copy.reference, {
            number,
            date: date(invoiceDate) || '—',
            amount: formatCurrency(letter.grossOutstanding ?? 0, currency, { locale }),
          })
        : '',
      rows: demandsOf(letter, copy),
      notes: notesOf(letter, copy),
    },
    dueText: fillPlaceholders(copy.payBy, { date: payBy }),
    showGiroCode: showGiroCode !== false && !letter.withdrawn,
    letter: {
      greeting: [copy.salutation, copy.opening],
      closing: [
        letter.withdrawn ? copy.withdrawnNotice : fillPlaceholders(copy.paymentSentence, { date: payBy }),
      ],
    },
    signed: { legal: copy.legalFooter, regards: copy.closingLine, name: contact },
  }
}
