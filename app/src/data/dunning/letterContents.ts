import { dayNumber, toDay } from '@common/wallTime'
import type { InvoicePayload } from '@/data/records/invoicePapers'
import type { Invoice, Mahnung } from '@/data/records/invoices'
import { fillPlaceholders } from '@/i18n/lookup'
import { formatCurrency } from '@/shared/utils/currency'
import { dateForCustomer } from '@/shared/utils/paperDates'
import { formatQuantity } from '@/shared/utils/quantity'
import type { MahnungBreakdown } from './breakdown'
import { addDaysIso, type InterestPeriod } from './interest'
import { type Language, type MahnungCopy, resolveMahnungCopy } from './letterCopy'

/** Nobody has to answer a letter sooner. */
const daysToPay = 7

/** All that a letter says besides its amounts. It is frozen with them. */
export interface LetterContents {
  language: Language
  /** What this stage is called. */
  title: string
  /** "YYYY-MM-DD", of the letter. */
  day: string
  payUntil: string
  periods: readonly InterestPeriod[]
  /** The earlier flat fee, in letters that left the fees of earlier ones out of their total: it is named below. */
  earlierFlatFee?: number
  /** What the letter says of the invoice, and who got it. */
  about: Pick<
    Invoice,
    'invoiceNumber' | 'invoiceDate' | 'dueDate' | 'currency' | 'customerReference' | 'customerSnapshot'
  > & { project?: string }
  paper: Pick<InvoicePayload, 'seller' | 'accentColor' | 'logo' | 'showGiroCode'>
}

/** A letter with what it is printed from. */
export interface WrittenLetter extends Mahnung {
  sourcePayload: LetterContents
}

export const isWritten = (letter: Mahnung): letter is WrittenLetter =>
  !!letter.sourcePayload && 'about' in letter.sourcePayload

interface Sender {
  language: Language
  /** The company's own names of the stages, in German. */
  stageNames: readonly string[]
  paper: LetterContents['paper']
  byUid: string
}

export function composeLetter(
  invoice: Invoice,
  { periods, ...amounts }: MahnungBreakdown,
  { id, stage, sentAt, day }: { id: string; stage: number; sentAt: string; day: string },
  { language, stageNames, paper, byUid }: Sender,
): WrittenLetter {
  const { invoiceNumber, invoiceDate, dueDate, currency, customerReference, customerSnapshot } = invoice
  const project = customerSnapshot?.projectNameAtCreation || invoice.linkedSourceNameSnapshot
  const own = language === 'de' ? stageNames[stage] : undefined
  return {
    id,
    stage,
    sentAt,
    byUid,
    templateId: null,
    recipients: [],
    messageId: null,
    pdfFileId: null,
    ...amounts,
    sourcePayload: {
      language,
      title: own?.trim() || resolveMahnungCopy({ stage, locale: language }).title,
      day,
      payUntil: addDaysIso(day, daysToPay) ?? '',
      periods,
      about: {
        invoiceNumber: invoiceNumber ?? null,
        currency: currency || 'EUR',
        dueDate: dueDate ?? null,
        customerReference: customerReference ?? null,
        ...(invoiceDate && { invoiceDate }),
        ...(customerSnapshot && { customerSnapshot }),
        ...(project && { project }),
      },
      paper,
    },
  }
}

export const copyOf = ({ stage, verzugspauschale = 0, sourcePayload }: WrittenLetter): MahnungCopy =>
  resolveMahnungCopy({
    stage,
    locale: sourcePayload.language,
    customerType: sourcePayload.about.customerSnapshot?.customerType,
    includePauschale: verzugspauschale > 0,
    country: sourcePayload.paper.seller?.countryCode,
  })

export interface Demand {
  id: 'open' | 'fee' | 'flatFee' | 'interest' | 'earlier' | 'total'
  label: string
  amount: number
}

type Amounts = Pick<
  Mahnung,
  'grossOutstanding' | 'mahngebuehr' | 'verzugspauschale' | 'verzugszinsen' | 'earlierFees' | 'totalDemanded'
>

/** What is demanded, line by line: the same on page, paper and in the mail. What is 0 needs no line. */
export function demandsOf(letter: Amounts, copy: MahnungCopy): Demand[] {
  const { grossOutstanding, mahngebuehr, verzugspauschale, verzugszinsen, earlierFees, totalDemanded } =
    letter
  const rows: [Demand['id'], string | null, number | undefined][] = [
    ['open', copy.open, grossOutstanding],
    ['fee', copy.fee, mahngebuehr],
    ['flatFee', copy.pauschaleLabel, verzugspauschale],
    ['interest', copy.interest, verzugszinsen],
    ['earlier', copy.earlier, earlierFees],
    ['total', copy.total, totalDemanded],
  ]
  return rows.flatMap(([id, label, amount = 0]) =>
    label && (amount || id === 'open' || id === 'total') ? [{ id, label, amount }] : [],
  )
}

/** How the interest comes about, for whoever checks it with a pencil. */
export function interestNotes(
  periods: readonly InterestPeriod[],
  spread: number,
  copy: MahnungCopy,
): string[] {
  if (!periods.length) return []
  const percent = (value: number) => formatQuantity(value, copy.language)
  const lines = periods.map(({ from, to, rate }) => {
    const days = dayNumber(to) - dayNumber(from)
    return fillPlaceholders(days === 1 ? copy.oneDay : copy.period, {
      from: dateForCustomer(from, copy.language),
      to: dateForCustomer(toDay(dayNumber(to) - 1), copy.language),
      days,
      rate: percent(rate + spread),
      base: percent(rate),
      spread,
    })
  })
  return [...lines, copy.formula]
}

/** All small lines below the total. */
export function notesOf(letter: WrittenLetter, copy: MahnungCopy): string[] {
  const { periods, earlierFlatFee = 0, about, language } = letter.sourcePayload
  const amount = formatCurrency(earlierFlatFee, about.currency ?? 'EUR', { locale: language })
  return [
    ...interestNotes(periods, letter.basiszinssatzSpread ?? 0, copy),
    ...(earlierFlatFee ? [fillPlaceholders(copy.earlierFee, { amount })] : []),
  ]
}
