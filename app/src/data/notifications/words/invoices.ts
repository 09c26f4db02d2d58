/*
 * Turns the stored facts of invoice, quote, dunning and income notifications into a title and a
 * message in the reader's language. `wordingOf` finds a function in the map at the end by the
 * notification's type and calls it with the `Speech` and the facts. Those facts come out of stored
 * metadata through a cast, so nothing checks their shape at run time, and most fields are optional
 * with a wording for their absence. Amounts go through `money`, which gives an empty string for an
 * unknown sum, and the helpers here drop such empty parts.
 */
import { money, type Speech, type Wording } from './speech'

/**
 * What the invoice events have in common. Without a `currency`, `money` falls back to EUR.
 */
interface InvoiceEvent {
  invoiceId?: string
  invoiceNumber?: string
  customerName?: string
  currency?: string
}

/**
 * An empty number counts as missing too, because of `||`: both undefined and '' read as "(draft)".
 */
const numberOf = ({ t }: Speech, number: string | undefined) =>
  number || t('notifications.told.invoice.draft', '(draft)')

/**
 * Brings its own leading space, so the templates write {amount} straight after the word before it.
 * "marked paid{amount}." becomes "marked paid (5.00 €)." with a sum and "marked paid." without
 * one. Keep the space here and out of the templates, or the sentence without a sum ends in a stray
 * blank.
 */
const inBrackets = (...amounts: string[]) => {
  const text = amounts.filter(Boolean).join(' / ')
  return text && ` (${text})`
}

export interface InvoicePaid extends InvoiceEvent {
  amount?: number
  source?: string
}

function paid(
  speech: Speech,
  { invoiceNumber, customerName: customer, amount, currency }: InvoicePaid,
): Wording {
  const { t } = speech
  const facts = {
    number: numberOf(speech, invoiceNumber),
    amount: inBrackets(money(speech, amount, currency)),
  }
  return {
    title: t('notifications.told.invoice.paid', 'Invoice {number} paid', facts),
    message: customer
      ? t('notifications.told.invoice.paidBy', 'Invoice {number} to {customer} marked paid{amount}.', {
          ...facts,
          customer,
        })
      : t('notifications.told.invoice.paidText', 'Invoice {number} marked paid{amount}.', facts),
  }
}

export interface PaymentShared extends InvoiceEvent {
  /** The invoice that has the payment. */
  otherNumber?: string
}

/**
 * `invoiceNumber` is the invoice that is open again, `otherNumber` the one that keeps the payment.
 * Each falls back to "(draft)" by itself.
 */
function paymentShared(speech: Speech, { invoiceNumber, otherNumber }: PaymentShared): Wording {
  const { t } = speech
  const facts = { number: numberOf(speech, invoiceNumber), other: numberOf(speech, otherNumber) }
  return {
    title: t('notifications.told.invoice.openAgain', 'Invoice {number} is open again', facts),
    message: t(
      'notifications.told.invoice.paymentShared',
      'Its payment was linked to {other} before, on another device. Check the payment under Banking.',
      facts,
    ),
  }
}

export interface PaymentOwedBack extends InvoiceEvent {
  amount?: number
}

/**
 * The sum stands in the middle of the sentence here, so it comes straight from `money`, without
 * the brackets of the other events.
 */
function owedBack(speech: Speech, { invoiceNumber, amount, currency }: PaymentOwedBack): Wording {
  const { t } = speech
  const facts = { number: numberOf(speech, invoiceNumber), amount: money(speech, amount, currency) }
  return {
    title: t('notifications.told.invoice.owedBack', 'Invoice {number} was paid and canceled', facts),
    message: t(
      'notifications.told.invoice.owedBackText',
      'One device noted {amount}, and another canceled the invoice. The customer gets the money back.',
      facts,
    ),
  }
}

export interface InvoicePartiallyPaid extends InvoiceEvent {
  paidAmount?: number
  totalAmount?: number
}

function partiallyPaid(speech: Speech, event: InvoicePartiallyPaid): Wording {
  const { t } = speech
  const { invoiceNumber, customerName: customer, paidAmount, totalAmount, currency } = event
  const soFar = money(speech, paidAmount, currency)
  // The total appears only beside a known paid sum, since alone in the brackets it would read as
  // the amount paid. With 40 of 100 this gives " (40.00 € / 100.00 €)", with an unknown total "
  // (40.00 €)", and with an unknown paid sum nothing. A paid sum of 0 still shows, as `money`
  // makes "0.00 €" of it.
  const amount = soFar && inBrackets(soFar, money(speech, totalAmount, currency))
  const facts = { number: numberOf(speech, invoiceNumber), amount }
  return {
    title: t('notifications.told.invoice.partlyPaid', 'Invoice {number} partially paid', facts),
    message: customer
      ? t(
          'notifications.told.invoice.partlyPaidBy',
          'Invoice {number} to {customer} is partially paid{amount}.',
          { ...facts, customer },
        )
      : t('notifications.told.invoice.partlyPaidText', 'Invoice {number} is partially paid{amount}.', facts),
  }
}

export interface QuoteConverted extends Omit<InvoiceEvent, 'currency'> {
  quoteId?: string
  quoteNumber?: string
}

/**
 * Both numbers go through `numberOf`, so a quote or an invoice without a number reads as
 * "(draft)". No sums are named, which is why the facts leave out the currency.
 */
function converted(speech: Speech, { quoteNumber, invoiceNumber, customerName: customer }: QuoteConverted) {
  const { t } = speech
  const facts = { quote: numberOf(speech, quoteNumber), invoice: numberOf(speech, invoiceNumber) }
  return {
    title: t('notifications.told.quote.title', 'Quote {quote} → Invoice {invoice}', facts),
    message: customer
      ? t(
          'notifications.told.quote.textFor',
          'Quote {quote} for {customer} converted to invoice {invoice}.',
          {
            ...facts,
            customer,
          },
        )
      : t('notifications.told.quote.text', 'Quote {quote} converted to invoice {invoice}.', facts),
  }
}

export interface MahnungIssued extends Omit<InvoiceEvent, 'customerName'> {
  stage: number
  totalDemanded?: number
}

function mahnung(speech: Speech, { invoiceNumber, stage, totalDemanded, currency }: MahnungIssued): Wording {
  const { t } = speech
  const number = numberOf(speech, invoiceNumber)
  // Stage 0 is worded as a payment reminder, without a stage or a sum. Its empty message is
  // deliberate in effect: `wordingOf` spreads this result over the stored message, so '' replaces
  // it, whereas a missing key would let the stored text through.
  if (stage === 0) {
    return {
      title: t('notifications.told.mahnung.reminder', 'Payment reminder written — invoice {number}', {
        number,
      }),
      message: '',
    }
  }
  return {
    title: t('notifications.told.mahnung.title', 'Mahnung {stage} written — invoice {number}', {
      stage,
      number,
    }),
    message: t(
      'notifications.told.mahnung.text',
      'Stage {stage} dunning notice written for {number}{amount}.',
      {
        stage,
        number,
        amount: inBrackets(money(speech, totalDemanded, currency)),
      },
    ),
  }
}

export interface DunningDue {
  count: number
}

/**
 * `tPlural` chooses the title by `count`, so 1 gives "1 invoice due" and 3 gives "3 invoices due".
 * The message is the same for every count.
 */
const dunningDue = ({ t, tPlural }: Speech, { count }: DunningDue): Wording => ({
  title: tPlural('accounting.dunningWorklist.notification.title', count, {
    one: '{count} invoice due for a Mahnung',
    other: '{count} invoices due for a Mahnung',
  }),
  message: t(
    'accounting.dunningWorklist.notification.message',
    'Open the dunning worklist to review and issue them.',
  ),
})

export interface IncomeLimit {
  /** See `classifyKleinunternehmerRevenue`. */
  step: 'soft' | 'hard' | 'blocking'
  year: number
  income: number
  /** The one that it is measured by. Older news don't say it: they are about German businesses. */
  limit?: number
}

/** The accounting hub says the same. */
export const incomeLimit = (speech: Speech, { step, year, income, limit }: IncomeLimit): Wording => {
  const { t } = speech
  // Keyed by `step`, so a further step needs its title here. The message below is shared by all
  // three.
  const titles = {
    soft: t('accountingHub.limit.soft', 'The limit for small businesses is near'),
    hard: t('accountingHub.limit.hard', 'You charge VAT from next year on'),
    blocking: t('accountingHub.limit.blocking', 'You charge VAT from now on'),
  }
  // A missing limit is inferred from the income: 30,000 is measured by 25,000, and 120,000 by
  // 100,000, with exactly 100,000 already counting for the higher one. A stored limit wins, even
  // 0, because of `??`. Neither sum is given a currency, so both are shown in EUR.
  return {
    title: titles[step],
    message: t('accountingHub.limit.text', '{amount} received in {year}. The limit is {limit}.', {
      amount: money(speech, income),
      // Whoever earned that much last year has to begin, too.
      limit: money(speech, limit ?? (income >= 100_000 ? 100_000 : 25_000)),
      year,
    }),
  }
}

/**
 * The keys are the types under which notifications are stored. After renaming one, those already
 * stored under the old type find no function and show their stored title and message instead.
 */
export const invoiceWords = {
  invoice_paid: paid,
  payment_shared: paymentShared,
  payment_owed_back: owedBack,
  invoice_partially_paid: partiallyPaid,
  quote_converted_to_invoice: converted,
  mahnung_issued: mahnung,
  dunning_due: dunningDue,
  income_limit: incomeLimit,
}
