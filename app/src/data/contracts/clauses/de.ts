/*
 * Holds the German wording of a crew contract as one object. Sentences without a gap are plain
 * strings, sentences with gaps are functions or tuples of the pieces around each gap, and nouns
 * that depend on a count are pairs of singular and plural. Only wording lives here: amounts, names
 * and dates come in from the caller as finished text. index.ts imports this module on demand and
 * hands it to buildContractText, or to buildEngagementTerms for the terms of a quote; orders take
 * their words from orderText instead.
 */
import type { ClausePhrases } from './clausePhrases'

/**
 * The annotation makes the compiler report a missing or misspelt key, and it also gives the
 * functions below their parameter types. Spaces at the start or end of a phrase are part of the
 * wording, since a value is joined on there.
 */
const phrases: ClausePhrases = {
  kind: 'Vertrag',
  roles: { producer: 'Produzent*in', contractor: 'Auftragnehmer*in' },
  titles: {
    subject: 'Gegenstand',
    duration: 'Dauer',
    fee: 'Vergütung',
    equipment: 'Gerätemiete',
    travel: 'Reise und Spesen',
    payment: 'Zahlung',
    cancellation: 'Absage',
    rights: 'Rechte',
    confidentiality: 'Vertraulichkeit',
    final: 'Schlussbestimmungen',
  },
  facts: {
    position: 'Position',
    period: 'Zeitraum',
    dayRate: 'Tagesgage',
    lumpSum: 'Pauschale',
    dailyLumpSum: 'Pauschale am Tag',
    total: 'Summe, netto',
  },
  between: 'zwischen',
  and: 'und',
  producerTerm: 'nachfolgend „Produzent*in“',
  contractorTerm: 'nachfolgend „Auftragnehmer*in“',
  missing: {
    producer: 'Produzent*in / Firma',
    contractor: 'Auftragnehmer*in',
    production: 'Produktion',
    position: 'Position',
    startDate: 'Startdatum',
    endDate: 'Enddatum',
    fee: 'EUR _____ netto',
    noDays: '[Keine Tage konfiguriert]',
  },
  net: 'netto',
  subject: ['Der*die Auftragnehmer*in arbeitet für die Produktion ', ' als ', '.'],
  freelancer: 'Die Leistung wird selbstständig erbracht.',
  duration: ['Die Beschäftigung beginnt am ', ' und endet am ', '.'],
  // One day needs a sentence of its own because verb and noun both change: "ist 1 Arbeitstag", but
  // "sind 3 Arbeitstage". Zero would take the plural.
  scope: (days) =>
    days === 1
      ? 'Innerhalb dieses Zeitraums ist 1 Arbeitstag wie folgt verbindlich vereinbart:'
      : `Innerhalb dieses Zeitraums sind ${days} Arbeitstage wie folgt verbindlich vereinbart:`,
  days: {
    prep: ['Vorbereitungstag', 'Vorbereitungstage'],
    shooting: ['Drehtag', 'Drehtage'],
    strike: ['Abbautag', 'Abbautage'],
    travel: ['Reisetag', 'Reisetage'],
  },
  colon: ': ',
  // Both variants stop after "von " so that the amount can follow directly.
  lumpSum: (isDaily) =>
    isDaily
      ? 'Der*die Auftragnehmer*in erhält für jeden vereinbarten Tag eine Pauschale von '
      : 'Der*die Auftragnehmer*in erhält für die gesamte Produktion eine Pauschale von ',
  dayRate: 'Der*die Auftragnehmer*in erhält eine Tagesgage von ',
  // Continues the sentence that dayRate opens, after the amount, hence the leading space.
  // buildEngagementTerms passes a placeholder instead of a number and trims the space at the end.
  standardDay: (hours) => ` für einen Arbeitstag von bis zu ${hours} Stunden. `,
  // The full stop is set here, so the amount must come without one.
  total: (amount) => `Die Vergütung beträgt insgesamt ${amount}.`,
  travelOnTop: 'Reisetage werden zusätzlich vergütet.',
  // The rates are printed as they come, in front of the percent sign: 25 gives "25 %", while 0.25
  // would give "0.25 %". The third one covers the 13th hour and all later ones.
  overtime: (hour11, hour12, hour13) =>
    `Überstunden werden mit einem Zuschlag von ${hour11} % für die 11. Stunde, ${hour12} % für die 12. und ${hour13} % ab der 13. Stunde vergütet.`,
  agreement: (name) => `Arbeitszeit, Überstunden und Zuschläge richten sich nach ${name}.`,
  // The description is joined to "Ausrüstung" without a space, so it has to bring its own space or
  // punctuation. An empty one leaves a complete sentence.
  equipment: (description) =>
    `Der*die Auftragnehmer*in stellt der Produktion eigene technische Ausrüstung${description}. Die Pauschale für deren Miete während der gesamten Produktionszeit beträgt `,
  insurance: 'Die Pauschale schließt die Versicherung der Ausrüstung für die gesamte Produktionszeit ein.',
  travelIncluded: 'Reisetage und Reisezeiten sind in der vereinbarten Pauschale enthalten.',
  // A journey of exactly the given hours still counts as the half rate: with 5, "bis 5 Stunden"
  // pays half and "über 5 Stunden" pays full. The full amount appears in two of the sentences.
  travel: (hours, full, half) => [
    `Lade- und Abbautage werden mit der vollen Tagesgage vergütet (${full}).`,
    `Reisetage bis ${hours} Stunden werden mit der ½ Tagesgage vergütet (${half}).`,
    `Reisetage über ${hours} Stunden werden mit der vollen Tagesgage vergütet (${full}).`,
  ],
  germanAgreement:
    'Nach dem TV FFS 2025 zählt Reisezeit nicht zur täglichen oder wöchentlichen Höchstarbeitszeit, wird aber wie oben vereinbart vergütet.',
  expenses:
    'Auslagen (insbesondere Hotelkosten, Parkgebühren und andere notwendig entstandene Kosten) werden gegen Einzelnachweis voll erstattet. Für notwendige Übernachtungen gilt zusätzlich der jeweilige Verpflegungsmehraufwand nach dem Einkommensteuergesetz (EStG).',
  payment:
    'Alle Beträge verstehen sich netto; die gesetzliche Umsatzsteuer kommt hinzu, soweit sie anfällt. Rechnungen sind innerhalb von 14 Tagen fällig.',
  cancellation:
    'Werden vereinbarte Tage abgesagt, ohne dass der*die Auftragnehmer*in dies zu vertreten hat, wird ein Teil der dafür vereinbarten Vergütung gezahlt:',
  notice: {
    one: '1 Tag vorher',
    // Has the plural only; a single day is worded by the entry above.
    many: (days) => `${days} Tage vorher`,
    // After "ab" the plural is "Tagen", not "Tage" as in the function above, so the two can't
    // share their text.
    open: (days) => (days === 1 ? 'ab 1 Tag vorher' : `ab ${days} Tagen vorher`),
  },
  rights:
    'Mit vollständiger Zahlung erhält der*die Produzent*in die für die Produktion nötigen Rechte an der Leistung, zeitlich, räumlich und inhaltlich unbeschränkt.',
  // Gives two paragraphs, and only the first depends on the months. 1 becomes "1 Monat", 24
  // becomes "24 Monate".
  confidentiality: (months) => [
    `Beide Parteien behandeln alle Informationen über die Produktion (Drehbücher, Handlungen, Produktionspläne, Budgets, Besetzungen, unveröffentlichtes Bildmaterial) während des Vertrags und für ${months === 1 ? '1 Monat' : `${months} Monate`} nach seinem Ende vertraulich. Weitergegeben werden sie nur, soweit der Vertrag es erfordert oder der*die Produzent*in schriftlich zugestimmt hat. Ausgenommen sind Informationen, die (a) öffentlich sind oder ohne Verschulden öffentlich wurden, (b) zuvor rechtmäßig bekannt waren, (c) unabhängig entwickelt wurden oder (d) aufgrund eines Gesetzes oder einer Anordnung offenzulegen sind, nach vorheriger Mitteilung, soweit zulässig.`,
    'Bei Vertragsende oder auf Verlangen werden vertrauliche Unterlagen und Daten zurückgegeben oder nachweislich gelöscht; gesetzliche Aufbewahrungspflichten bleiben unberührt.',
  ],
  protectedClients: (names) => `Geschützte Kunden: ${names}.`,
  governingLaw: (law) => `Es gilt ${law}.`,
  jurisdiction: (place) => `Gerichtsstand ist ${place}.`,
  final: 'Änderungen bedürfen der Textform. Ist eine Bestimmung unwirksam, bleiben die übrigen gültig.',
}
export default phrases
