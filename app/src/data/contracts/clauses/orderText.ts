/*
 * Writes the contract for an order, either a rental agreement or a contract for work, from the
 * form data and the lines of the order. The phrases come from one table with a German and an
 * English half, and the template of the order picks roles, duties and the text on defects.
 * buildOrderText turns them into the same ContractText that crew contracts have, with gaps marked
 * as missing where a name or a date isn't given. It computes only the discount; subtotal, tax and
 * total are taken from the order as they stand.
 */
import { roundMoney } from '@common/money'
import type { ContractFormData, ContractLanguage, ContractOrder } from '@/data/records/contracts'
import { periodForCustomer } from '@/shared/utils/paperDates'
import { lawOfCountry } from '../contractTariffExtensions'
import {
  addressLine,
  bold,
  type Clause,
  type ClauseText,
  day,
  missing,
  money,
  number,
  orMissing,
  plain,
  producerName,
} from './clause'
import type { ContractText } from './contractText'

/**
 * What both languages have to supply. Functions take values that are already formatted, so no
 * phrase deals with numbers or currencies.
 */
interface OrderPhrases {
  between: string
  and: string
  named: (role: string) => string
  missing: { name: string; project: string; date: string }
  facts: { quote: string; period: string; net: string; total: string }
  /**
   * A closed set of keys: a new clause title has to be added here and in both languages before it
   * compiles.
   */
  titles: Record<
    'subject' | 'duration' | 'price' | 'payment' | 'duties' | 'defects' | 'terms' | 'final',
    string
  >
  /**
   * An empty quote number is allowed and leaves out the reference to the quote.
   */
  subject: (quote: string) => string
  /**
   * The texts before, between and after the two dates, in this order.
   */
  duration: [start: string, end: string, close: string]
  discount: (amount: string) => string
  /**
   * The tax is a complete sentence or an empty string, not an amount.
   */
  price: (net: string, tax: string, total: string) => string
  payment: string
  terms: string
  final: string
  law: (law: string) => string
  /** In place of the periods of German law. */
  defects: string
  /**
   * Keyed by the template of the order, so a new template doesn't compile until both languages
   * describe it. Its own defects text names periods of German law and is used only where that law
   * applies.
   */
  templates: Record<
    ContractOrder['template'],
    { kind: string; seller: string; customer: string; duties: string[]; defects: string }
  >
}

/**
 * Only two languages, though contracts have four; buildOrderText maps the others to English.
 */
const phrases: Record<'de' | 'en', OrderPhrases> = {
  de: {
    between: 'zwischen',
    and: 'und',
    named: (role) => `nachfolgend „${role}“`,
    missing: { name: 'Name', project: 'Projekt', date: 'Datum' },
    facts: { quote: 'Angebot', period: 'Zeitraum', net: 'Summe, netto', total: 'Gesamtbetrag' },
    titles: {
      subject: 'Gegenstand',
      duration: 'Dauer',
      price: 'Preis',
      payment: 'Zahlung',
      duties: 'Pflichten',
      defects: 'Mängel und Verjährung',
      terms: 'AGB',
      final: 'Schlussbestimmungen',
    },
    // With quote number 17 this reads "… Leistungen nach dem Angebot 17:", and without one "…
    // Leistungen:", because the empty string stands for itself.
    subject: (quote) => `Vereinbart sind die folgenden Leistungen${quote && ` nach dem Angebot ${quote}`}:`,
    duration: ['Die Leistung beginnt am ', ' und endet am ', '.'],
    discount: (amount) => `abzüglich ${amount} Rabatt`,
    // Without a tax sentence two spaces remain in the middle; buildOrderText reduces them to one.
    price: (net, tax, total) => `Der Preis beträgt ${net} netto. ${tax} Zu zahlen sind ${total}.`,
    payment: 'Rechnungen sind innerhalb von 14 Tagen fällig, soweit auf ihnen nichts anderes steht.',
    terms: 'Es gelten die Allgemeinen Geschäftsbedingungen, die dem Angebot beigefügt waren.',
    final: 'Änderungen bedürfen der Textform. Ist eine Bestimmung unwirksam, bleiben die übrigen gültig.',
    law: (law) => `Es gilt ${law}.`,
    defects: 'Für Mängel und Verjährung gelten die gesetzlichen Bestimmungen.',
    templates: {
      rental_agreement: {
        kind: 'Mietvertrag',
        seller: 'Vermieter*in',
        customer: 'Mieter*in',
        duties: [
          'Der*die Vermieter*in übergibt die Mietsachen in gebrauchsfähigem Zustand. Der*die Mieter*in prüft sie bei der Übergabe und meldet Mängel sofort.',
          'Der*die Mieter*in behandelt die Mietsachen sorgfältig, gibt sie nicht an Dritte weiter und haftet für Verlust und Beschädigung, die er*sie zu vertreten hat. Schäden meldet er*sie am selben Tag.',
        ],
        defects:
          'Ersatzansprüche wegen Veränderungen oder Verschlechterungen der Mietsachen verjähren sechs Monate nach ihrer Rückgabe (§ 548 BGB).',
      },
      werkvertrag: {
        kind: 'Werkvertrag',
        seller: 'Auftragnehmer*in',
        customer: 'Auftraggeber*in',
        duties: [
          'Der*die Auftragnehmer*in stellt das vereinbarte Werk frei von Mängeln her und bestimmt Arbeitszeit und Arbeitsweise selbst.',
          'Der*die Auftraggeber*in stellt rechtzeitig bereit, was dafür nötig ist, und nimmt das vertragsgemäße Werk ab.',
        ],
        defects: 'Mängelansprüche verjähren zwei Jahre nach der Abnahme (§ 634a BGB).',
      },
    },
  },
  en: {
    between: 'between',
    and: 'and',
    named: (role) => `hereinafter “${role}”`,
    missing: { name: 'Name', project: 'Project', date: 'Date' },
    facts: { quote: 'Quote', period: 'Period', net: 'Total, net', total: 'Total' },
    titles: {
      subject: 'Subject',
      duration: 'Duration',
      price: 'Price',
      payment: 'Payment',
      duties: 'Duties',
      defects: 'Defects and limitation',
      terms: 'Terms',
      final: 'Final provisions',
    },
    subject: (quote) => `The following services are agreed${quote && ` according to quote ${quote}`}:`,
    duration: ['The service begins on ', ' and ends on ', '.'],
    discount: (amount) => `less a discount of ${amount}`,
    price: (net, tax, total) => `The price is ${net} net. ${tax} The amount to pay is ${total}.`,
    payment: 'Invoices are due within 14 days, unless they say otherwise.',
    terms: 'The general terms and conditions that came with the quote apply.',
    final: 'Changes must be made in text form. If a provision is invalid, the others remain in force.',
    // The name of the law begins the sentence in English, so it needs a capital letter.
    law: (law) => `${law} applies.`,
    defects: 'Defects and limitation are governed by the statutory provisions.',
    templates: {
      rental_agreement: {
        kind: 'Rental agreement',
        seller: 'Lessor',
        customer: 'Lessee',
        duties: [
          'The Lessor hands over the rented items in working order. The Lessee checks them at the handover and reports defects at once.',
          'The Lessee treats the rented items with care, does not pass them on to others, and is liable for loss and damage for which they are responsible. They report damage on the same day.',
        ],
        defects:
          'Claims for changes to or deterioration of the rented items expire six months after their return (§ 548 BGB).',
      },
      werkvertrag: {
        kind: 'Contract for work',
        seller: 'Contractor',
        customer: 'Client',
        duties: [
          'The Contractor produces the agreed work free of defects, and decides on working hours and methods.',
          'The Client provides in time what is needed for it, and accepts the work if it is as agreed.',
        ],
        defects: 'Claims for defects expire two years after acceptance of the work (§ 634a BGB).',
      },
    },
  },
}

/**
 * Gives the sentence on tax for the price clause. The amount is the formatted text of taxAmount,
 * which itself only serves to tell whether there is any tax.
 */
const taxOf = ({ taxAmount, taxNote }: ContractOrder, language: 'de' | 'en', amount: string): string => {
  // A note replaces the VAT sentence even if there is a tax amount. Without a note, an amount of 0
  // gives an empty string; an empty note with an amount above 0 goes on to the sentences below.
  if (taxNote || !taxAmount) return taxNote ?? ''
  if (language === 'en') return `VAT of ${amount} is added.`
  return `Dazu kommen ${amount} Umsatzsteuer.`
}

/** What a contract with a customer says, in German or English. */
export function buildOrderText(
  { producer, contractor, subject, duration }: ContractFormData,
  order: ContractOrder,
  wanted: ContractLanguage,
): ContractText {
  // French and Italian contracts get the English text.
  const language = wanted === 'de' ? 'de' : 'en'
  const words = phrases[language]
  const { kind, seller, customer, duties, defects } = words.templates[order.template]
  const { titles } = words
  // The default applies only if the field is undefined, and then the periods of German law are
  // used as well.
  const { lawOf = 'DE' } = order
  // Where none is named, the law of the seller's country holds anyway.
  const law = lawOfCountry(lawOf, language)
  // The currency is that of the order, whatever the name of the function says.
  const euros = (amount: number) => `${money(amount, language)} ${order.currency}`
  // An empty date becomes a marked gap instead of being formatted.
  const dateOf = (date: string) => (date ? plain(day(date, language)) : missing(words.missing.date))
  // Collects its further arguments as paragraphs, which lets the clauses below spread in lists of
  // any length, even empty ones.
  const clause = (title: string, ...text: ClauseText[]): Clause => ({ title, text })
  // Serves both sides. The producer of the form is the seller and the contractor is the customer,
  // so the roles come from the template and not from the field names.
  const party = (side: typeof producer, caption: string, role: string) => ({
    caption,
    role,
    name: orMissing(producerName(side), words.missing.name),
    address: addressLine(side),
    term: words.named(role),
  })
  // The discount isn't stored as such: lines of 600 and 400 with a subtotal of 900 give 100.
  // Rounding removes the tiny remainders of adding decimals, which would otherwise count as more
  // than 0 and print a discount line.
  const discount = roundMoney(order.lines.reduce((sum, { total }) => sum + total, 0) - order.subtotal)
  const [begins, ends, close] = words.duration
  // The order of the clauses is the order in the contract. A line shows only the first line of its
  // description, and no price if its total is 0; runs of spaces are reduced so that an empty unit
  // leaves "3 " and not "3  ". The periods for defects depend on German law, the clause on terms
  // appears only if the order has terms, and the last clause drops the sentence on the law if no
  // name for it was found.
  return {
    kind,
    title: subject.projectName,
    parties: [party(producer, words.between, seller), party(contractor, words.and, customer)],
    facts: [
      { label: words.facts.quote, value: plain(order.quoteNumber || '—') },
      {
        label: words.facts.period,
        value: orMissing(
          periodForCustomer(duration.startDate, duration.endDate, language),
          words.missing.date,
        ),
      },
      { label: words.facts.net, value: plain(euros(order.subtotal)) },
      { label: words.facts.total, value: plain(euros(order.total)) },
    ],
    days: [],
    clauses: [
      clause(
        titles.subject,
        [plain(words.subject(order.quoteNumber))],
        ...order.lines.map(
          ({ description, quantity, unit, total }): ClauseText => [
            plain(`${number(quantity, language)} ${unit} `.replace(/ +/g, ' ')),
            bold(description.split('\n')[0] ?? ''),
            ...(total ? [plain(`, ${euros(total)}`)] : []),
          ],
        ),
        ...(discount > 0 ? [[plain(words.discount(euros(discount)))]] : []),
      ),
      clause(titles.duration, [
        plain(begins),
        dateOf(duration.startDate),
        plain(ends),
        dateOf(duration.endDate),
        plain(close),
      ]),
      clause(titles.price, [
        plain(
          words
            .price(euros(order.subtotal), taxOf(order, language, euros(order.taxAmount)), euros(order.total))
            .replace(/ {2,}/g, ' '),
        ),
      ]),
      clause(titles.payment, [plain(words.payment)]),
      clause(titles.duties, ...duties.map((text) => [plain(text)])),
      clause(titles.defects, [plain(lawOf === 'DE' ? defects : words.defects)]),
      ...(order.terms ? [clause(titles.terms, [plain(words.terms)])] : []),
      clause(titles.final, [plain([words.final, law && words.law(law)].filter(Boolean).join(' '))]),
    ],
  }
}
