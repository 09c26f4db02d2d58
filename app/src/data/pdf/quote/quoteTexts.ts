/*
 * Holds the fixed wording of a quote in German and English. The texts sit in two dictionaries
 * keyed by QuoteLanguage: the table labels stay private and are reached through quoteTableLabels,
 * which narrows whatever language value it gets, while quoteTexts is exported as it is and has to
 * be indexed with a QuoteLanguage. Nothing here reads a record; the privacy notice gets its
 * controller and address as arguments.
 */
import type { Quote } from '@/data/records/customerQuotes'

export type QuoteLanguage = 'de' | 'en'

/** German is the language that binds: only English is another one. */
export const quoteLanguage = (language: unknown): QuoteLanguage => (language === 'en' ? 'en' : 'de')

/**
 * Both languages need the same keys: quoteTableLabels returns one or the other, so a key kept in
 * only one of them can't be read from its result without a type error.
 */
const tableLabels = {
  de: {
    no: 'Nr.',
    description: 'Bezeichnung',
    qty: 'Menge',
    unit: 'Einheit',
    unitPrice: 'Einzelpreis',
    taxRate: 'USt %',
    lineTotal: 'Gesamt',
    alternativesHeader: 'Alternativen — bitte eine auswählen',
    optionsHeader: 'Optionen — auf Wunsch dazu',
    includedHeader: 'Im Preis enthalten',
    optionalBadge: 'Optional',
    alternativeBadge: 'Alternative',
    subtotalLabel: 'Zwischensumme',
  },
  en: {
    no: '#',
    description: 'Description',
    qty: 'Qty',
    unit: 'Unit',
    unitPrice: 'Unit price',
    taxRate: 'VAT %',
    lineTotal: 'Total',
    alternativesHeader: 'Alternatives — please choose one',
    optionsHeader: 'Options — added if you like',
    includedHeader: 'Included in the price',
    optionalBadge: 'Optional',
    alternativeBadge: 'Alternative',
    subtotalLabel: 'Subtotal',
  },
}

/**
 * The comparison behind it is exact: 'en' gives the English labels, while 'de', 'fr', undefined
 * and even 'en-US' give the German ones.
 */
export const quoteTableLabels = (language: unknown) => tableLabels[quoteLanguage(language)]

/**
 * Without null and undefined the type can serve as the key of a Record. A contract type added to
 * Quote then fails to compile until both languages name it and its limitation.
 */
type ContractType = NonNullable<Quote['contractType']>

/**
 * Each language has to fill this whole shape, so a text added for one can't be forgotten for the
 * other.
 */
interface QuoteTexts {
  contractTypes: Record<ContractType, string>
  /** When the customer's rights because of a defect, or the lessor's because of a damage, run out. */
  limitation: Record<ContractType, string>
  /**
   * Says that the quote doesn't bind yet, so it would contradict a paper meant as a binding offer.
   */
  freibleibend: string
  /**
   * The German text starts in lower case, as it does after a salutation that ends in a comma; the
   * English one starts a sentence.
   */
  intro: string
  validUntil: string
  /**
   * Labels and sentences around the terms, not the terms themselves: inline ends in a colon
   * because the full text follows it, and hash names the digest of that text.
   */
  agb: {
    title: string
    leadIn: string
    link: string
    inline: string
    noteTitle: string
    note: string
    hash: string
  }
  privacyTitle: string
  /**
   * An empty string leaves the part out. The address must not be undefined, for the template would
   * then print that word.
   */
  privacy: (controller: string, url: string) => string
  sellerMissing: string
  signature: { title: string; by: string; date: string; chosen: string; total: string }
  bank: { title: string; bank: string; tax: string }
}

/**
 * Kept as whole sentences with their full stop, because the mixed contract strings them together
 * with the ones below.
 */
const rent = {
  de: 'Ersatzansprüche wegen Veränderungen oder Verschlechterungen der Mietsache verjähren sechs Monate nach ihrer Rückgabe (§ 548 BGB).',
  en: 'Claims for changes to or deterioration of the rented items expire six months after their return (§ 548 BGB).',
}
/**
 * This period starts with acceptance and the one for rent with the return, so a mixed contract has
 * to state both.
 */
const work = {
  de: 'Mängelansprüche verjähren zwei Jahre nach der Abnahme (§ 634a BGB).',
  en: 'Claims for defects expire two years after acceptance of the work (§ 634a BGB).',
}

/**
 * Readonly covers the two language keys only, and only at compile time. The nested texts are
 * shared by all importers and must not be assigned to.
 */
export const quoteTexts: Readonly<Record<QuoteLanguage, QuoteTexts>> = {
  de: {
    contractTypes: {
      mietvertrag: 'Mietvertrag',
      werkvertrag: 'Werkvertrag',
      mixed: 'Miet- und Werkvertrag',
    },
    limitation: {
      mietvertrag: rent.de,
      werkvertrag: work.de,
      mixed: `Für die Miete: ${rent.de} Für die Werkleistung: ${work.de}`,
    },
    freibleibend: 'Dieses Angebot ist freibleibend: Es nennt einen Preis und bindet noch nicht.',
    intro: 'gern biete ich Ihnen an:',
    validUntil: 'Gültig bis',
    agb: {
      title: 'Allgemeine Geschäftsbedingungen',
      leadIn: 'Für diesen Vertrag gelten die folgenden Allgemeinen Geschäftsbedingungen (AGB).',
      link: 'AGB',
      inline: 'Voller Wortlaut:',
      noteTitle: 'Einbeziehung',
      note: 'Mit der Annahme dieses Angebots werden diese AGB Bestandteil des Vertrags (§ 305 Abs. 2 BGB).',
      hash: 'SHA-256 des Wortlauts',
    },
    privacyTitle: 'Datenschutz',
    // With a controller the sentence goes on with "Sie dient dazu", without one with "Die
    // Verarbeitung Ihrer Daten dient dazu": both openings must stay singular to fit the verb. An
    // empty address adds nothing, not even the space before it.
    privacy: (controller, url) =>
      `${controller ? `Verantwortlich für die Verarbeitung Ihrer Daten: ${controller}. Sie` : 'Die Verarbeitung Ihrer Daten'} dient dazu, dieses Angebot und den Vertrag anzubahnen und zu erfüllen (Art. 6 Abs. 1 lit. b DSGVO) und gesetzliche Pflichten zu erfüllen (lit. c). Geschäftliche Unterlagen werden so lange aufbewahrt, wie es das Handels- und Steuerrecht verlangt. Sie haben das Recht auf Auskunft, Berichtigung, Löschung, Einschränkung, Widerspruch und Datenübertragbarkeit und können sich bei einer Aufsichtsbehörde beschweren.${url && ` Mehr dazu: ${url}`}`,
    sellerMissing: '[Widerrufsbelehrung — Seller details required]',
    signature: {
      title: 'Unterschrift',
      by: 'Unterschrieben von',
      date: 'Datum',
      chosen: 'Auswahl',
      total: 'Gesamtbetrag',
    },
    bank: { title: 'Bank und Steuer', bank: 'Bankverbindung', tax: 'Steuerangaben' },
  },
  en: {
    contractTypes: {
      mietvertrag: 'Rental agreement',
      werkvertrag: 'Contract for work',
      mixed: 'Rental agreement and contract for work',
    },
    limitation: {
      mietvertrag: rent.en,
      werkvertrag: work.en,
      mixed: `For the rental: ${rent.en} For the work: ${work.en}`,
    },
    freibleibend: 'This quote is subject to change: it names a price and is not binding yet.',
    intro: 'I am pleased to offer you:',
    validUntil: 'Valid until',
    agb: {
      title: 'General terms and conditions',
      leadIn: 'The following general terms and conditions apply to this contract.',
      link: 'Terms',
      inline: 'Full text:',
      noteTitle: 'Inclusion',
      note: 'By accepting this quote you accept these terms as part of the contract (§ 305 (2) BGB).',
      hash: 'SHA-256 of the text',
    },
    privacyTitle: 'Data protection',
    // Here both openings are plural, "They" and "Your personal data", since the shared rest goes
    // on with "are processed".
    privacy: (controller, url) =>
      `${controller ? `Controller of your personal data: ${controller}. They` : 'Your personal data'} are processed to prepare and perform this quote and the contract (Art. 6 (1) (b) GDPR) and to meet legal duties (c). Business records are kept for as long as commercial and tax law demand. You have the right of access, rectification, erasure, restriction, objection and data portability, and may complain to a supervisory authority.${url && ` More: ${url}`}`,
    sellerMissing: '[Widerrufsbelehrung — Seller details required]',
    signature: { title: 'Signature', by: 'Signed by', date: 'Date', chosen: 'Choices', total: 'Total' },
    bank: { title: 'Bank and tax', bank: 'Bank details', tax: 'Tax details' },
  },
}
