import type { LucideIcon } from 'lucide-react'
import { Building2, CalendarDays, Hash, List, ReceiptText, Text, UserRound } from 'lucide-react'
import type { Doubt, Missing } from '@/data/invoices'
import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import {
  useAwayWords,
  useFreeLinesWords,
  useTaxDoubtWords,
  useUnprintableWords,
} from '@/shared/components/sales'

/** Where something can be filled in. */
export type Place = 'customer' | 'terms' | 'lines' | 'source' | 'tax' | 'seller' | 'invoices' | 'credit'

export interface MissingWords {
  icon: LucideIcon
  title: string
  detail?: string | undefined
  place: Place
  /** The id of the first place where it is missing: a line, a field of the customer, or another invoice. */
  id?: string | undefined
  /** What such a line lacks, unless it is its text. */
  field?: 'quantity' | 'price' | undefined
}

const numbersOf = (invoices: readonly Invoice[]) =>
  invoices.map(({ invoiceNumber }) => invoiceNumber).join(', ')

/** What is missing before the number, in words, each with its place. */
export function useMissingWords() {
  const { t, tPlural } = useTranslation()
  const fields: Readonly<Record<string, string>> = {
    name: t('invoices.missing.name', 'Name'),
    street: t('invoices.missing.street', 'Street'),
    postalCode: t('invoices.missing.postalCode', 'Postal code'),
    city: t('invoices.missing.city', 'City'),
    countryCode: t('invoices.missing.country', 'Country'),
    address: t('invoices.missing.address', 'Address'),
    taxNumber: t('invoices.missing.taxNumber', 'Tax number or VAT ID'),
    ...useAwayWords(),
  }
  const listed = (names: readonly string[]) => names.map((name) => fields[name] ?? name).join(', ')
  const ofLines = (count: number) =>
    tPlural('invoices.missing.inLines', count, { one: 'In {count} line', other: 'In {count} lines' })
  return (missing: Missing, customer: string): MissingWords => {
    switch (missing.what) {
      case 'customer':
        return {
          icon: UserRound,
          title: customer
            ? t('invoices.missing.ofCustomer', '{name}: {fields}', {
                fields: listed(missing.fields),
                name: customer,
              })
            : t('invoices.missing.customer', 'Who gets the invoice'),
          detail: customer ? undefined : listed(missing.fields),
          place: 'customer',
          id: missing.fields[0],
        }
      case 'seller':
        return {
          icon: Building2,
          title: t('invoices.missing.seller', 'Who writes the invoice'),
          detail: listed(missing.parts),
          place: 'seller',
        }
      case 'customerVatId':
        return {
          icon: Hash,
          title: t('invoices.missing.customerVatId', 'VAT ID of the customer'),
          detail: t('invoices.missing.customerVatIdWhy', 'They pay the VAT themselves'),
          place: 'customer',
          id: 'ustIdNr',
        }
      case 'sellerVatId':
        return {
          icon: Hash,
          title: t('invoices.missing.sellerVatId', 'Your VAT ID'),
          detail: t('invoices.missing.sellerVatIdWhy', 'Needed for customers in other countries of the EU'),
          place: 'seller',
        }
      case 'invoiceDate':
        return {
          icon: CalendarDays,
          title: t('invoices.missing.invoiceDate', 'Date of the invoice'),
          place: 'terms',
        }
      case 'serviceDate':
        return {
          icon: CalendarDays,
          title: t('invoices.missing.serviceDate', 'When the work was done'),
          detail: t('invoices.missing.serviceDateWhere', 'Service from and to'),
          place: 'terms',
        }
      case 'lines':
        return { icon: List, title: t('invoices.missing.lines', 'What you invoice'), place: 'lines' }
      case 'lineText':
        return {
          icon: Text,
          title: t('invoices.missing.lineText', 'A text for each line'),
          detail: ofLines(missing.lineIds.length),
          place: 'lines',
          id: missing.lineIds[0],
        }
      case 'lineQuantity':
        return {
          icon: Text,
          title: t('invoices.missing.lineQuantity', 'A quantity for each line'),
          detail: ofLines(missing.lineIds.length),
          place: 'lines',
          id: missing.lineIds[0],
          field: 'quantity',
        }
      case 'amount':
        return {
          icon: ReceiptText,
          title: t('invoices.missing.amount', 'An amount to pay'),
          ...(missing.downPaymentId
            ? {
                detail: t(
                  'invoices.missing.amountPaid',
                  'More was paid in advance: credit the difference on that down payment first',
                ),
                place: 'invoices',
                id: missing.downPaymentId,
              }
            : { place: 'lines', id: missing.lineId, field: 'price' }),
        }
      case 'tooMuchCredited':
        return {
          icon: ReceiptText,
          title: t('invoices.missing.tooMuch', 'Less than this is left of the invoice'),
          detail: t(
            'invoices.missing.tooMuchWhy',
            'Other credit notes, or its cancellation, have taken back the rest',
          ),
          place: 'credit',
        }
      case 'unpaidDownPayments':
        return {
          icon: ReceiptText,
          title: t('invoices.missing.unpaid', 'Down payments that nobody has paid'),
          detail: t('invoices.missing.unpaidWhy', 'Cancel {numbers} first, or wait for the money', {
            numbers: numbersOf(missing.invoices),
          }),
          place: 'invoices',
          id: missing.invoices[0]?.id,
        }
      case 'partlyPaidDownPayments':
        return {
          icon: ReceiptText,
          title: t('invoices.missing.partlyPaid', 'Down payments that are paid only in part'),
          detail: t(
            'invoices.missing.partlyPaidWhy',
            'Credit what is still open of {numbers} first, or wait for the money',
            { numbers: numbersOf(missing.invoices) },
          ),
          place: 'invoices',
          id: missing.invoices[0]?.id,
        }
      case 'cancelledDownPayments':
        return {
          icon: ReceiptText,
          title: t('invoices.missing.cancelled', 'Down payments that were canceled'),
          detail: t('invoices.missing.cancelledWhy', 'Remove the lines that take off {numbers}', {
            numbers: numbersOf(missing.invoices),
          }),
          place: 'lines',
        }
      case 'deductions':
        return {
          icon: ReceiptText,
          title: t('invoices.missing.deductions', 'Paid down payments to take off'),
          detail: numbersOf(missing.invoices),
          place: 'source',
        }
    }
  }
}

interface Doubted {
  /** A number that another program has given. */
  ahead: string | undefined
  /** The number of the other invoice; a draft has none. */
  number?: string | null | undefined
  /** The number of the order that came later. */
  order?: string | null | undefined
  /** Names and the like that the paper has no letters for. */
  unprintable: readonly string[]
  /** The lines that cost nothing. */
  lines: readonly InvoiceLineItem[]
  /** When the project is shot. */
  days: string
  /** The day of the invoice. */
  date: string
  /** The day that this device takes for today. */
  today: string
  /** Rates of tax that are seldom right. */
  rates: readonly string[]
}

export function useDoubtWords() {
  const { t } = useTranslation()
  const unprintableWords = useUnprintableWords()
  const freeLinesWords = useFreeLinesWords()
  const taxWords = useTaxDoubtWords()
  const wordsOf = ({
    ahead = '',
    number,
    order,
    lines,
    unprintable,
    days,
    date,
    today,
    rates,
  }: Doubted): Readonly<Record<Doubt, string>> => ({
    clockBehind: t(
      'invoices.doubt.clockBehind',
      'This device takes {today} for today, and that is over. Set its clock first: the invoice would get a wrong date, and maybe a number of last year.',
      { today },
    ),
    numberAhead: t(
      'invoices.doubt.numberAhead',
      'Another program has given {number} already, and your numbers will reach it. Let them begin with something else.',
      { number: ahead },
    ),
    billedTwice: t('invoices.doubt.billedTwice', 'Some of it stands on {number} already.', {
      number: number || t('invoices.sources.aDraft', 'a draft'),
    }),
    newerOrder: t(
      'invoices.doubt.newerOrder',
      'Your customer has accepted {number} since then. Does it replace what this bills?',
      { number: order ?? '' },
    ),
    dueDateOver: t('invoices.doubt.dueDateOver', 'Its due date is over already.'),
    futureDate: t('invoices.doubt.futureDate', 'It is dated {date}: that day is still to come.', { date }),
    unusualTaxRate: t('invoices.doubt.taxRate', 'It charges {rates} VAT. Is that right?', {
      rates: rates.join(', '),
    }),
    noIban: t('invoices.doubt.noIban', 'It names no account of yours to which anybody could pay.'),
    ...taxWords,
    noXmlWithoutVatId: t(
      'invoices.doubt.noXml',
      'Without your VAT ID the PDF has no e-invoice in it. It can be sent all the same.',
    ),
    foreignVatId: t(
      'invoices.doubt.foreignVatId',
      "The customer's VAT ID belongs to another country than their address.",
    ),
    otherAddress: t(
      'invoices.doubt.otherAddress',
      'Your contacts have another name or address for this customer.',
    ),
    otherDays: t('invoices.doubt.otherDays', 'Its project has other days by now: {days}.', { days }),
    unprintable: unprintableWords(unprintable),
    freeLines: freeLinesWords(lines),
  })
  return (doubt: Doubt, doubted: Doubted): string => wordsOf(doubted)[doubt]
}
