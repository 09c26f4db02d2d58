import type { AgreedDay } from '../agreedDays'

/** Everything that a contract says in one language. Amounts and dates come written out. */
export interface ClausePhrases {
  /** What the paper is called. */
  kind: string
  /** Who signs it. */
  roles: { producer: string; contractor: string }
  titles: Record<
    | 'subject'
    | 'duration'
    | 'fee'
    | 'equipment'
    | 'travel'
    | 'payment'
    | 'cancellation'
    | 'rights'
    | 'confidentiality'
    | 'final',
    string
  >
  /** What a reader looks for first. */
  facts: Record<'position' | 'period' | 'dayRate' | 'lumpSum' | 'dailyLumpSum' | 'total', string>
  between: string
  and: string
  /** What the client is called from then on, as in: hereinafter “Producer”. */
  producerTerm: string
  contractorTerm: string
  missing: {
    producer: string
    contractor: string
    production: string
    position: string
    startDate: string
    endDate: string
    fee: string
    noDays: string
  }
  net: string
  /** Around production and position. */
  subject: [before: string, between: string, after: string]
  freelancer: string
  /** Around the two dates. */
  duration: [before: string, between: string, after: string]
  scope: (days: number) => string
  days: Record<AgreedDay['type'], [one: string, many: string]>
  colon: string
  lumpSum: (isDaily: boolean) => string
  dayRate: string
  standardDay: (hours: number | string) => string
  total: (amount: string) => string
  /** Where journeys are agreed, which the total leaves out. */
  travelOnTop: string
  overtime: (hour11: number, hour12: number, hour13: number) => string
  /** Where a collective agreement says the rest. */
  agreement: (name: string) => string
  equipment: (description: string) => string
  insurance: string
  travelIncluded: string
  travel: (hours: number, full: string, half: string) => string[]
  germanAgreement: string
  expenses: string
  payment: string
  cancellation: string
  /** How long before the day somebody was told. */
  notice: { one: string; many: (days: string) => string; open: (days: number) => string }
  rights: string
  confidentiality: (months: number) => [string, string]
  protectedClients: (names: string) => string
  governingLaw: (law: string) => string
  jurisdiction: (place: string) => string
  final: string
}
