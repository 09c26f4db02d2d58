/*
 * Turns a stage, a locale, a customer type and a seller's country into the words of one letter.
 * The texts lie in tables by stage and language; resolveMahnungCopy picks the language, clamps the
 * stage to a row and lets lateInterestOf decide how the interest lines read. Placeholders such as
 * {date} stay in the result for the callers to fill. As copyOf resolves the words anew from the
 * stored language, a text changed here also reaches letters that were already written; their title
 * is stored with them.
 */
import type { CustomerSnapshot } from '@/data/records/invoices'
import { lateInterestOf } from './lateInterest'

export type Language = 'de' | 'en'
type Texts = Readonly<Record<Language, string>>

/**
 * Entry n of titles, openings and payments belongs to stage n, so the three lists must keep the
 * same length and order. The clamp below looks at titles alone: a fifth title without a fifth
 * opening would leave that letter's opening empty.
 */
const titles: readonly Texts[] = [
  { de: 'Zahlungserinnerung', en: 'Payment reminder' },
  { de: '1. Mahnung', en: 'First demand for payment' },
  { de: '2. Mahnung', en: 'Second demand for payment' },
  { de: '3. Mahnung', en: 'Final demand for payment' },
]

const openings: readonly Texts[] = [
  {
    de: 'vielleicht ist es nur untergegangen: Die folgende Rechnung ist noch nicht vollständig bezahlt.',
    en: 'This may simply have slipped through: the following invoice has not been paid in full yet.',
  },
  {
    de: 'die folgende Rechnung ist noch offen, obwohl ihre Zahlungsfrist abgelaufen ist.',
    en: 'The following invoice is still open, although its payment date has passed.',
  },
  {
    de: 'auch nach der letzten Mahnung ist die folgende Rechnung noch offen.',
    en: 'The following invoice is still open, even after the last demand.',
  },
  {
    de: 'trotz mehrerer Mahnungen ist die folgende Rechnung noch offen.',
    en: 'The following invoice is still open, despite several demands.',
  },
]

/**
 * {date} is the payUntil of the letter, which composeLetter sets 7 days after its day: a letter of
 * 2026-03-02 names 2026-03-09.
 */
const payments: readonly Texts[] = [
  {
    de: 'Bitte überweisen Sie den Betrag bis zum {date}. Hat sich Ihre Zahlung mit diesem Schreiben überschnitten, ist es gegenstandslos.',
    en: 'Please transfer the amount by {date}. If your payment has crossed with this letter, please disregard it.',
  },
  {
    de: 'Bitte überweisen Sie den gesamten Betrag bis zum {date}.',
    en: 'Please transfer the whole amount by {date}.',
  },
  {
    de: 'Bitte überweisen Sie den gesamten Betrag spätestens bis zum {date}.',
    en: 'Please transfer the whole amount by {date} at the latest.',
  },
  {
    de: 'Geht der gesamte Betrag nicht bis zum {date} ein, folgt ohne weitere Ankündigung das gerichtliche Mahnverfahren.',
    en: 'If the whole amount has not arrived by {date}, court proceedings will follow without further notice.',
  },
]

/**
 * The names in braces must match the keys that letterMail, interestNotes and notesOf pass to
 * fillPlaceholders. `satisfies` demands both languages of each entry and still keeps the exact
 * keys, on which the type of the finished copy rests.
 */
const common = {
  subject: { de: '{title}: Rechnung {number}', en: '{title}: invoice {number}' },
  salutation: { de: 'Guten Tag,', en: 'Hello,' },
  reference: {
    de: 'Rechnung {number} vom {date}: {amount} offen',
    en: 'Invoice {number} of {date}: {amount} open',
  },
  open: { de: 'Offener Betrag', en: 'Open amount' },
  fee: { de: 'Mahngebühr', en: 'Reminder fee' },
  interest: { de: 'Verzugszinsen', en: 'Default interest' },
  earlier: { de: 'Aus früheren Schreiben', en: 'From earlier letters' },
  total: { de: 'Zu zahlen', en: 'To be paid' },
  period: {
    de: '{from} – {to}: {days} Tage zu {rate} % ({base} % Basiszinssatz und {spread})',
    en: '{from} – {to}: {days} days at {rate}% ({base}% base rate and {spread})',
  },
  oneDay: {
    de: '{from}: 1 Tag zu {rate} % ({base} % Basiszinssatz und {spread})',
    en: '{from}: 1 day at {rate}% ({base}% base rate and {spread})',
  },
  fixedPeriod: {
    de: '{from} – {to}: {days} Tage zu {rate} %',
    en: '{from} – {to}: {days} days at {rate}%',
  },
  fixedDay: { de: '{from}: 1 Tag zu {rate} %', en: '{from}: 1 day at {rate}%' },
  formula: {
    de: 'Offener Betrag × Zinssatz × Tage ÷ 365; gerundet wird die Summe.',
    en: 'Open amount × rate × days ÷ 365; the sum is rounded.',
  },
  earlierFee: {
    de: 'Außerdem bleibt die Pauschale von {amount} aus einem früheren Schreiben fällig.',
    en: 'The flat fee of {amount} from an earlier letter remains due as well.',
  },
  payBy: { de: 'Zahlbar bis {date}', en: 'Payable by {date}' },
  closingLine: { de: 'Mit freundlichen Grüßen', en: 'Kind regards' },
  withdrawnMark: { de: 'ZURÜCKGEZOGEN', en: 'WITHDRAWN' },
  withdrawnNotice: {
    de: 'Dieses Schreiben wurde zurückgezogen. Es ist nichts daraus zu zahlen.',
    en: 'This letter was withdrawn. Nothing is to be paid because of it.',
  },
  letterDate: { de: 'Datum', en: 'Date' },
  invoiceNumber: { de: 'Rechnungsnr.', en: 'Invoice no.' },
  invoiceDate: { de: 'Rechnungsdatum', en: 'Invoice date' },
  defaultStart: { de: 'In Verzug seit', en: 'In default since' },
  defaultDays: { de: 'Tage in Verzug', en: 'Days in default' },
  contact: { de: 'Ihr Kontakt', en: 'Your contact' },
  vatId: { de: 'USt-IdNr.', en: 'VAT ID' },
  stage: { de: 'Stufe', en: 'Stage' },
} satisfies Record<string, Texts>

const flatFee = {
  german: {
    de: 'Pauschale für den Verzug (§ 288 Abs. 5 BGB)',
    en: 'Flat fee for late payment (§ 288 (5) BGB)',
  },
  other: { de: 'Pauschale für den Verzug', en: 'Flat fee for late payment' },
} satisfies Record<string, Texts>

/**
 * These sentences spell out the 9 and 5 points that lateInterestOf holds for DE. They aren't
 * derived from it, so a new rate has to be entered in both places.
 */
const legal = {
  business: {
    de: 'Unternehmen schulden im Verzug Zinsen von 9 Prozentpunkten über dem Basiszinssatz (§ 288 Abs. 2 BGB) und einmal eine Pauschale von 40 € (§ 288 Abs. 5 BGB).',
    en: 'Businesses in default owe interest of 9 percentage points above the base rate (§ 288 (2) BGB) and, once, a flat fee of 40 € (§ 288 (5) BGB).',
  },
  consumer: {
    de: 'Im Verzug fallen Zinsen von 5 Prozentpunkten über dem Basiszinssatz an (§ 288 Abs. 1 BGB).',
    en: 'In default, interest of 5 percentage points above the base rate is due (§ 288 (1) BGB).',
  },
} satisfies Record<string, Texts>

interface Wanted {
  /** The stage from 0; stages after the last one speak like that. */
  stage: number
  locale: string
  customerType?: CustomerSnapshot['customerType'] | undefined
  /**
   * copyOf sets this when the letter has a flat fee above 0. Without it the label is null, and
   * demandsOf drops the line.
   */
  includePauschale?: boolean
  /** The seller's, in two letters. Only German letters name German law. */
  country?: string | undefined
}

/** All words of one letter, in the language of its customer. Page, paper and mail take them from here. */
export function resolveMahnungCopy({ stage, locale, customerType, includePauschale, country }: Wanted) {
  // "en-GB" gives English; whatever doesn't begin with a lower-case "en" gives German, "fr" too.
  const language: Language = locale.startsWith('en') ? 'en' : 'de'
  // With four titles, stage 5 becomes row 3 and stage -1 becomes row 0.
  const row = Math.min(Math.max(0, stage), titles.length - 1)
  const at = (texts: readonly Texts[]) => texts[row]?.[language] ?? ''
  const isConsumer = customerType === 'consumer'
  // An empty country counts as Germany, just as lateInterestOf takes DE for an undefined one. Both
  // must agree, or the footer would cite German law beside another country's interest.
  const isGerman = (country || 'DE') === 'DE'
  // Object.fromEntries forgets the exact keys; the cast below restores them from `common`.
  const words = Object.fromEntries(Object.entries(common).map(([name, text]) => [name, text[language]]))
  // `||` turns an empty string into undefined, since a default parameter steps in for undefined
  // only.
  const { isAboveBase } = lateInterestOf(country || undefined, customerType)
  // The order of the spreads matters: where interest is a fixed rate, as for an Austrian consumer,
  // fixedPeriod and fixedDay must overwrite the common texts that mention a base rate.
  return {
    ...(words as Record<keyof typeof common, string>),
    ...(!isAboveBase && { period: common.fixedPeriod[language], oneDay: common.fixedDay[language] }),
    language,
    title: at(titles),
    opening: at(openings),
    paymentSentence: at(payments),
    pauschaleLabel: includePauschale && !isConsumer ? flatFee[isGerman ? 'german' : 'other'][language] : null,
    legalFooter: isGerman ? legal[isConsumer ? 'consumer' : 'business'][language] : '',
  }
}

/**
 * Derived from the function, so a text added to `common` becomes a field of the copy by itself.
 */
export type MahnungCopy = ReturnType<typeof resolveMahnungCopy>
