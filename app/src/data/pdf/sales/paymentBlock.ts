/*
 * Builds the part of a paper that says how to pay: a heading, the seller's own words, the bank
 * details and, where possible, a QR code beside them. The early exits come in a fixed order: a
 * total of zero or less gives nothing, a paid paper gives one line with the date, and a kind that
 * asks for no money gives a small gap unless it brings payment words. Only what passes all three
 * reaches the bank details.
 */
import { friendlyFormatIBAN } from 'ibantools'
import type { Column, Content } from 'pdfmake/interfaces'
import { bankCodeNameOf } from '@/data/companies'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { formatSum } from '@/shared/utils/readAmount'
import { paperCaption, rule } from '../paper'
import { pdfRuns } from '../pdfText'
import { giroCodeOf } from './giroCode'
import { salesLabels } from './labels'
import type { LineContext } from './lineTable'
import { sellerName } from './parties'

/** The width of the code. Its squares are whole points wide: of the usual length it then measures three centimetres. */
const codeSize = 106

/** How to pay, whole in one place: nothing of it has to be looked for elsewhere. */
export function paymentBlock({ payload, paper, theme }: LineContext): Content[] {
  const { t, locale } = paper
  const { profile = {}, invoice = {}, total = 0, currency = 'EUR', skonto, dueText, paymentText } = payload
  const hasWords = !!(dueText?.trim() || paymentText?.trim())
  if (total <= 0) return []
  if (payload.paidOn) {
    const paid = t('invoice.pdf.paidOn', 'Paid on {date}', { date: formatPdfDate(payload.paidOn, locale) })
    return [{ text: paid, bold: true, margin: [0, 14, 0, 10] }]
  }
  // Nobody pays before there is an invoice.
  if (!['invoice', 'mahnung'].includes(payload.kind) && !hasWords) return [{ text: '', margin: [0, 6, 0, 0] }]
  const recipient = profile.accountHolder || sellerName(profile)
  // Without a number this is empty, which does two things below: it switches the code off and
  // leaves out the reference column. A showGiroCode that isn't set counts as yes; only an explicit
  // false hides the code.
  const reference = invoice.invoiceNumber ?? ''
  const transfer = { recipient, iban: profile.iban, bic: profile.bic, currency, amount: total, reference }
  // Nobody should pay a draft: without its number the money could not be told apart.
  const code = reference && payload.showGiroCode !== false ? giroCodeOf(transfer) : null
  const date = formatPdfDate(invoice.dueAt, locale)
  // "Without deduction" appears only where no skonto is offered, as it would contradict the
  // discount otherwise. Without a due date the heading is the section label for this kind of
  // paper. The seller's own dueText replaces any of the three.
  const usual = date
    ? skonto
      ? t('invoice.pdf.payBy', 'Payable by {date}', { date })
      : t('invoice.pdf.payInFullBy', 'Payable by {date}, without deduction', { date })
    : salesLabels(payload.kind, t).paymentTermsSectionLabel
  const heading = dueText?.trim() || usual
  const fact = (label: string, value: string, width: Column['width']): Column => ({
    width,
    stack: [
      paperCaption({ locale, colors: theme }, label, 0),
      { text: pdfRuns(value, {}, 40), bold: true, fontSize: theme.baseFontSize + 1 },
    ],
  })
  const iban = profile.iban ? (friendlyFormatIBAN(profile.iban) ?? profile.iban) : ''
  const row = (columns: Column[]): Content => ({ columns, columnGap: 12, margin: [0, 0, 0, 6] })
  const { accountNumber, bankCode, countryCode } = profile
  const ofBank = bankCode ? [fact(bankCodeNameOf(countryCode) ?? '', bankCode, 110)] : []
  const ofAccount = accountNumber
    ? fact(t('invoice.pdf.accountNumber', 'Account number'), accountNumber, '*')
    : null
  // The IBAN leads where there is one, otherwise the account number. With neither, no rows are
  // printed at all, and recipient and BIC go with them; heading and words remain.
  const account = iban ? fact('IBAN', iban, '*') : ofAccount
  // The fixed widths 110 and 105 repeat from row to row, and the empty cell of 105 fills the place
  // under the amount, so BIC or bank code line up with the reference above. The bank code stands
  // in the second row without an IBAN, and in a third one beside the account number when both are
  // known.
  const rows = account
    ? [
        row([
          account,
          ...(reference ? [fact(t('invoice.pdf.reference', 'Reference'), reference, 110)] : []),
          fact(t('invoice.pdf.amount', 'Amount'), `${formatSum(total, locale)} ${currency}`, 105),
        ]),
        row([
          fact(t('invoice.pdf.recipient', 'Recipient'), recipient, '*'),
          ...(iban ? [] : ofBank),
          ...(profile.bic ? [fact('BIC', profile.bic, 110)] : []),
          { width: 105, text: '' },
        ]),
        // Who pays at home needs no IBAN.
        ...(iban && ofAccount ? [row([ofAccount, ...ofBank, { width: 105, text: '' }])] : []),
      ]
    : []
  const words: Content = {
    stack: [
      {
        text: pdfRuns(heading),
        bold: true,
        color: theme.accent,
        fontSize: theme.baseFontSize + 3,
        margin: [0, 0, 0, 7],
      },
      ...(paymentText
        ? [{ text: pdfRuns(paymentText), margin: [0, 0, 0, 6] as [number, number, number, number] }]
        : []),
      ...rows,
    ],
  }
  // Kept on one page as a whole, so that a page break can't part the code from the details it
  // stands for. Without a code the words take the full width.
  return [
    {
      unbreakable: true,
      stack: [
        rule(theme.accent, 1, [0, 14, 0, 10], theme.contentWidth),
        {
          columns: [
            ...(code
              ? [
                  {
                    width: 'auto',
                    stack: [{ qr: code, eccLevel: 'M', fit: codeSize, foreground: theme.text }],
                  } as Column,
                ]
              : []),
            { width: '*', ...words },
          ],
          columnGap: 18,
        },
        rule(theme.accent, 1, [0, 10, 0, 10], theme.contentWidth),
      ],
    } as Content,
  ]
}
