/*
 * Builds the numbered clauses that a quote carries when it hires a person. Titles and general
 * sentences come from the contract phrases, and what only a quote says comes from a small table in
 * German and English. Values that belong to the quote stay in the result as placeholders in double
 * braces, because nothing is filled in here. The phrases passed in must be in the same language as
 * the second argument, or the clauses would mix two languages; loadEngagementTerms uses one value
 * for both.
 */
import type { ClausePhrases } from './clausePhrases'

/** What a quote says otherwise than a contract: its surcharges stand at each person, its days in braces. */
const own = {
  de: {
    subject: 'Der*die Auftragnehmer*in arbeitet als {{role}} für die Produktion, die dieses Angebot nennt.',
    days: 'Zahl der Arbeitstage: {{shootDays}}.',
    overtime: 'Jede weitere Stunde wird mit {{overtimeRate}} vergütet.',
    surcharges:
      'Zuschläge: {{nightSurcharge}} für Nachtarbeit, {{sundaySurcharge}} an Sonntagen, {{holidaySurcharge}} an Feiertagen.',
    perDiem:
      'Für jeden Arbeitstag auswärts kommt eine Verpflegungspauschale von {{perDiemRate}} hinzu. Auslagen werden gegen Einzelnachweis voll erstattet.',
    currency: 'Gezahlt wird in {{currency}}.',
  },
  en: {
    subject: 'The contractor works as {{role}} on the production that this quote names.',
    days: 'Number of working days: {{shootDays}}.',
    overtime: 'Each further hour is paid with {{overtimeRate}}.',
    surcharges:
      'Surcharges: {{nightSurcharge}} for work at night, {{sundaySurcharge}} on Sundays, {{holidaySurcharge}} on public holidays.',
    perDiem:
      'For each working day away from home a per diem of {{perDiemRate}} is added. Expenses are reimbursed in full against individual receipts.',
    currency: 'Payment is made in {{currency}}.',
  },
} as const

/** Clauses for somebody who is hired by a quote, in the wording of contracts. Crew and days of the quote fill them. */
export function buildEngagementTerms(words: ClausePhrases, language: keyof typeof own): string {
  // These contract phrases are pieces of sentences: duration has three parts around two dates, and
  // standardDay continues what dayRate begins.
  const { titles, duration, dayRate, standardDay, freelancer } = words
  // The table has German and English only, and the type of the parameter keeps other languages
  // out.
  const { subject, days, overtime, surcharges, perDiem, currency } = own[language]
  // Each row is a title followed by any number of sentences, and the order of the rows decides the
  // numbering. The trimmed standardDay keeps a double space out of the fee clause, since the
  // sentences are joined with a space below: "… of up to {{baseHours}} hours. Each further hour
  // …".
  const clauses: [title: string, ...text: string[]][] = [
    [titles.subject, subject, freelancer],
    [titles.duration, `${duration[0]}{{periodStart}}${duration[1]}{{periodEnd}}${duration[2]}`, days],
    [titles.fee, `${dayRate}{{baseRate}}${standardDay('{{baseHours}}').trimEnd()}`, overtime, surcharges],
    [titles.travel, perDiem],
    [titles.payment, words.payment, currency],
    [titles.rights, words.rights],
    [titles.final, words.final],
  ]
  // Numbers start at 1, the text goes on the line below its title, and an empty line parts the
  // clauses.
  return clauses.map(([title, ...text], index) => `${index + 1}. ${title}\n${text.join(' ')}`).join('\n\n')
}
