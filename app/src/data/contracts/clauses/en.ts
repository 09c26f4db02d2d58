/*
 * Holds the English wording of a crew contract, with the same keys as the other languages so that
 * the code that builds the text needs no case for any of them. index.ts loads it for contracts in
 * English and for the engagement terms of an English quote. Order contracts don't read it, even
 * though they fall back to English for French and Italian; their phrases stand in orderText. A
 * sentence that is changed here usually has counterparts in de, fr and it that should keep the
 * same meaning.
 */
import type { ClausePhrases } from './clausePhrases'

/**
 * Pieces that surround a value keep their spaces: the subject tuple gives "The contractor works on
 * the production X as Y." only because " as " has one on each side.
 */
const phrases: ClausePhrases = {
  kind: 'Contract',
  roles: { producer: 'Producer', contractor: 'Contractor' },
  titles: {
    subject: 'Subject',
    duration: 'Duration',
    fee: 'Fee',
    equipment: 'Equipment rental',
    travel: 'Travel and expenses',
    payment: 'Payment',
    cancellation: 'Cancellation',
    rights: 'Rights',
    confidentiality: 'Confidentiality',
    final: 'Final provisions',
  },
  facts: {
    position: 'Position',
    period: 'Period',
    dayRate: 'Day rate',
    lumpSum: 'Lump sum',
    dailyLumpSum: 'Lump sum a day',
    total: 'Total, net',
  },
  between: 'between',
  and: 'and',
  producerTerm: 'hereinafter “Producer”',
  contractorTerm: 'hereinafter “Contractor”',
  missing: {
    producer: 'Producer / Company',
    contractor: 'Contractor',
    production: 'Production',
    position: 'Position',
    startDate: 'Start Date',
    endDate: 'End Date',
    fee: 'EUR _____ net',
    noDays: '[No days configured]',
  },
  net: 'net',
  subject: ['The contractor works on the production ', ' as ', '.'],
  freelancer: 'The work is done as a self-employed freelancer.',
  duration: ['The engagement begins on ', ' and ends on ', '.'],
  // Singular and plural are whole sentences, so that each can be read and translated as one. Only
  // exactly 1 takes the first; 0 and 4 both give "days are".
  scope: (days) =>
    days === 1
      ? 'Within this period 1 working day is bindingly agreed as follows:'
      : `Within this period ${days} working days are bindingly agreed as follows:`,
  days: {
    prep: ['prep day', 'prep days'],
    shooting: ['shooting day', 'shooting days'],
    strike: ['strike day', 'strike days'],
    travel: ['travel day', 'travel days'],
  },
  colon: ': ',
  // The amount is what follows "of ", so the choice here only tells whether it counts for each
  // agreed day or once for the production.
  lumpSum: (isDaily) =>
    isDaily
      ? 'The contractor receives a lump sum for each agreed day of '
      : 'The contractor receives a lump sum for the whole production of ',
  dayRate: 'The contractor receives a day rate of ',
  // Stands between the amount and a possible next sentence, which is why it has a space at both
  // ends. Where nothing follows, the last one has to be trimmed, as buildEngagementTerms does.
  standardDay: (hours) => ` for a working day of up to ${hours} hours. `,
  total: (amount) => `The fee amounts to ${amount} in total.`,
  travelOnTop: 'Travel days are paid on top.',
  // Takes whole percentages in the order of the hours; swapping two arguments would still compile
  // and print a wrong rate.
  overtime: (hour11, hour12, hour13) =>
    `Overtime is paid with a surcharge of ${hour11} % for the 11th hour, ${hour12} % for the 12th and ${hour13} % from the 13th hour on.`,
  agreement: (name) => `Working time, overtime and surcharges follow ${name}.`,
  // Text for the description goes right behind "production", so it must start with its own
  // separator, such as a comma or a space. The sentence stays open at the end for the flat fee.
  equipment: (description) =>
    `The contractor provides own technical equipment for the production${description}. The flat fee for renting it for the whole production period amounts to `,
  insurance: 'The flat fee includes insurance of the contractor’s equipment for the whole production period.',
  travelIncluded: 'Travel days and travel time are included in the agreed lump sum.',
  // The two travel sentences share one limit and leave no gap: with 5 hours, a journey of 5 pays
  // half and anything longer pays in full. Both amounts arrive formatted.
  travel: (hours, full, half) => [
    `Loading and strike days pay the full day rate (${full}).`,
    `Travel days up to ${hours} hours pay ½ the day rate (${half}).`,
    `Travel days over ${hours} hours pay the full day rate (${full}).`,
  ],
  germanAgreement:
    'Under the TV FFS 2025 travel time does not count toward the daily or weekly maximum working hours, but is paid as agreed above.',
  expenses:
    'Expenses (in particular hotel costs, parking fees and other costs necessarily incurred) are reimbursed in full against individual receipts. For necessary overnight stays the applicable per-diem allowance under income-tax law is applied in addition.',
  payment: 'All amounts are net; statutory VAT is added where it applies. Invoices are due within 14 days.',
  cancellation:
    'If agreed days are cancelled for reasons that are not the contractor’s, part of the fee agreed for them is paid:',
  notice: {
    one: '1 day before',
    // Would read "1 days before" for a single day, which is why that case has a fixed text of its
    // own.
    many: (days) => `${days} days before`,
    // Needs no case for 1, unlike the German, French and Italian versions: "1 or more days before"
    // is right as it stands.
    open: (days) => `${days} or more days before`,
  },
  rights:
    'With full payment the producer receives the rights in the contractor’s work that the production needs, without limit of time, place and medium.',
  // The months are put into words inside the long first paragraph: 1 gives "for 1 month", 12 gives
  // "for 12 months". The second paragraph is the same for each contract.
  confidentiality: (months) => [
    `Both parties keep confidential all information received about the production (scripts, storylines, production plans, budgets, casting decisions, unpublished visual material) during the contract and for ${months === 1 ? '1 month' : `${months} months`} after its end. It is disclosed only where the contract needs it or the producer has approved in writing. This does not apply to information that (a) is public or was made public without fault, (b) was lawfully known before, (c) was developed independently, or (d) has to be disclosed by law or order, with prior notice where that is permitted.`,
    'On termination or request, confidential documents and data are returned or verifiably deleted; statutory retention duties remain unaffected.',
  ],
  // Expects the names already joined into one string.
  protectedClients: (names) => `Protected clients: ${names}.`,
  // The law stands in the middle of the sentence here, whereas the English order contract starts
  // its sentence with it.
  governingLaw: (law) => `This contract is governed by ${law}.`,
  jurisdiction: (place) => `Place of jurisdiction is ${place}.`,
  final: 'Changes need text form. If one provision is void, the others remain valid.',
}
export default phrases
