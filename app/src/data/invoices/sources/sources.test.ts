/*
 * Checks what becomes of contacts, projects, rentals, timesheets, expenses and earlier down
 * payments when an invoice is made from them: the customer it names, its lines and its service
 * days. The rules are called through the index of the folder above, mostly with small literals
 * that hold just the fields a case turns on. `toMatchObject` leaves the other fields of a result
 * open, while `toEqual` fixes the result as a whole. The timesheet case goes the whole way, from
 * recorded days through computed pay and billing lines to invoice lines, so a change in the pay
 * rules can show up here too.
 */
import { expect, it } from 'vitest'
import { addressBookOf } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import type { Invoice } from '@/data/records/invoices'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { type ComputedEntry, computeProjectEntries, isComputed } from '@/data/time-tracking'
import { fillPlaceholders } from '@/i18n/lookup'
import type { Project } from '@/types'
import * as rules from '..'

// The kind needs at least one character before the first colon and the rest at least one after it,
// so "project", ":x" and "project:" all give null. Only "main" and "cancellation" count as a part,
// in any case of letters; another ending such as ":other" stays in the id. Kind and part are
// lowercased, but the id keeps its letters, as AB12 does.
it.each([
  ['Project:AB12', { kind: 'project', id: 'AB12' }],
  ['subrental:77:MAIN', { kind: 'subrental', id: '77', part: 'main' }],
  ['subrental:77:other', { kind: 'subrental', id: '77:other' }],
  ['quote:Q-1:cancellation', { kind: 'quote', id: 'Q-1', part: 'cancellation' }],
  ['project', null],
  [':x', null],
  ['project:', null],
  [42, null],
])('reads the source %j', (text, source) => {
  expect(rules.parseSourceRef(text)).toEqual(source)
})

const company: Contact = {
  id: 'f',
  name: 'Fjordlys Film GmbH',
  type: 'company',
  vat_id: 'DE1',
  street: 'Speicherweg',
  houseNumber: '8',
  zip: '20457',
  city: 'Hamburg',
}
/**
 * Tied to the company by its exact name alone, not by an id. With no address here, any street in a
 * snapshot must have come from the company.
 */
const grete: Contact = {
  id: 'g',
  name: 'Grete Fjordal',
  company: 'Fjordlys Film GmbH',
  emails: ['g@f.example'],
}

it('bills a company and names its person, who may have no address there', () => {
  // The project points at the person, yet the company is billed. `contactId` still stays that of
  // the person, whose email is taken as well.
  const project = { name: 'Kaltes Ufer', productionContactId: 'g' }
  expect(rules.customerSnapshotFromProject(project, addressBookOf([company, grete]))).toMatchObject({
    name: 'Fjordlys Film GmbH',
    contact: 'Grete Fjordal',
    street: 'Speicherweg 8',
    postalCode: '20457',
    ustIdNr: 'DE1',
    email: 'g@f.example',
    contactId: 'g',
    projectNameAtCreation: 'Kaltes Ufer',
  })
  // As a consumer the same person is billed under their own name. The company's address isn't
  // borrowed, although the company is in the list.
  const consumer = rules.customerSnapshotFromContact({ ...grete, customerType: 'consumer' }, [company])
  expect(consumer).toMatchObject({ name: 'Grete Fjordal', street: '', customerType: 'consumer' })
})

// A country that is missing counts as Germany, but one that can't be recognised gives an empty
// code instead of a guess. Names are understood in more than one language, and "UK" becomes the
// ISO code GB.
it.each([
  [{ country: 'at' }, 'AT'],
  [{ country: 'Germany' }, 'DE'],
  [{ country: 'Neverland' }, ''],
  [{}, 'DE'],
  [{ country: 'UK' }, 'GB'],
  [{ country: 'Großbritannien' }, 'GB'],
])('finds the country of %j', (place, countryCode) => {
  expect(rules.customerSnapshotFromContact({ id: 'c', name: 'C', ...place }).countryCode).toBe(countryCode)
})

// The house number goes before the street and the state after the city, unlike "Speicherweg 8"
// above.
it('addresses a letter as its country does', () => {
  const vine = { street: 'Vine St', houseNumber: '1201', zip: '90038', city: 'Los Angeles', state: 'CA' }
  expect(rules.customerSnapshotFromContact({ id: 'h', name: 'H', ...vine, countryCode: 'US' })).toMatchObject(
    {
      street: '1201 Vine St',
      city: 'Los Angeles, CA',
    },
  )
})

// The seller's country and language fill in only what the contact leaves open: the first two rows
// fall back to London's, the third keeps its own.
it.each<[string, Partial<Contact> | null, string, string]>([
  ['nobody has noted', null, 'en', 'GB'],
  ['the contacts know by name alone', {}, 'en', 'GB'],
  ['reads German, in Kiel', { customerLanguage: 'de', country: 'Germany' }, 'de', 'DE'],
])('writes from London to a customer whom %s', (_, noted, customerLanguage, countryCode) => {
  const london = { countryCode: 'GB', language: 'en' } as const
  const contacts = addressBookOf(noted ? [{ id: 'm', name: 'Mika Sand', ...noted }] : [])
  // In the first row this `contact_id` leads to nobody, since the address book is empty, and the
  // snapshot must still be made.
  const rental = { id: 'r', renter_name: 'Mika Sand', contact_id: 'm' }
  const project = { name: 'P', client: 'Mika Sand', productionContactId: 'm' }
  const expected = { customerLanguage, countryCode }
  expect(rules.customerSnapshotFromRental(rental, contacts, london)).toMatchObject(expected)
  expect(rules.customerSnapshotFromProject(project, contacts, london)).toMatchObject(expected)
})

// The address on the rental outweighs the country of the contact. The first one is the contact's
// own, so it is in Norway; the second carries its country before the postcode; the third has
// neither and counts as German, not as Norwegian.
it.each([
  ['Havnegata 8\n0150 Oslo', 'NO'],
  ['Havnegata 8\nDK-2100 København', 'DK'],
  ['Kai 3\n24103 Kiel', 'DE'],
])('bills the renter at %j, who lives in Norway, in %s', (renter_address, countryCode) => {
  const contact = {
    id: 'n',
    name: 'Fjordlys',
    street: 'Havnegata 8',
    zip: '0150',
    city: 'Oslo',
    country: 'Norge',
  }
  const rental = { id: 'r', renter_name: 'Fjordlys', contact_id: 'n', renter_address }
  const snapshot = rules.customerSnapshotFromRental(rental, addressBookOf([contact]))
  expect(snapshot.countryCode).toBe(countryCode)
})

// The company steps in only where the renter's name is that of the linked person. Any other name
// is billed as it was written, even though `contact_id` still points to Ida Falk.
it.each([
  ['Ida Falk', { name: 'Kranich Film GmbH', contact: 'Ida Falk', ustIdNr: 'ATU12345675', city: 'Wien' }],
  ['Kranich Film, Lager 2', { name: 'Kranich Film, Lager 2' }],
])('bills the company of somebody who has rented gear as %s', (renter_name, customer) => {
  const company = { id: 'k', name: 'Kranich Film GmbH', type: 'company' as const, vat_id: 'ATU12345675' }
  const person = { id: 'i', name: 'Ida Falk', company: 'Kranich Film GmbH' }
  const contacts = addressBookOf([{ ...company, city: 'Wien', countryCode: 'AT' }, person])
  const rental = { id: 'r', renter_name, contact_id: 'i' }
  expect(rules.customerSnapshotFromRental(rental, contacts)).toMatchObject(customer)
})

it('knows only the client where the production contact is gone', () => {
  const project = { name: 'P', client: 'Halligkind', productionContactId: 'gone' }
  expect(rules.customerSnapshotFromProject(project, addressBookOf([grete]))).toMatchObject({
    name: 'Halligkind',
    street: '',
    countryCode: 'DE',
  })
})

it('makes lines of gear, rentals and work', () => {
  const line = { name: 'Lens', description: 'S4', quantity: 2, rentalDays: 3, totalPrice: 120, taxRate: 0 }
  // Two pieces for three days make a quantity of 6, and 120 / 6 gives the unit price of 20. A tax
  // rate of 0 is replaced by 19 here, and index 0 becomes position 1.
  expect(rules.sourceLineToInvoiceLine(line, 0)).toMatchObject({
    quantity: 6,
    unitPrice: 20,
    taxRate: 19,
    description: 'Lens — S4',
    position: 1,
  })
  expect(rules.sourceLineToInvoiceLine({ ...line, totalPrice: 0, unitPrice: 7 }, 0).unitPrice).toBe(7)
  // The quantity arrives as text: 0.5 × 4 makes 2. The discount is a percentage capped at 100, so
  // 150 brings the line down to 0 and not below.
  expect(
    rules.subrentalItemToInvoiceLine({ quantity: '0.5', price: 100, discount: 150 }, 0, 'r', 19, 4),
  ).toMatchObject({ quantity: 2, lineDiscountValue: 100, lineNet: 0 })
  // A quantity of 0 counts as 1, so that the total of 800 isn't lost.
  expect(rules.laborLineToInvoiceLine({ totalPrice: 800, quantity: 0 }, 0, 19)).toMatchObject({
    quantity: 1,
    unitPrice: 800,
    lineNet: 800,
    unit: 'day',
  })
  expect(rules.lineItemsFromProviderPricing(null).warnings).toEqual(['No provider pricing data'])
})

const sheet: TimesheetProject = {
  id: 's',
  name: 'Kaltes Ufer',
  role: '1st AC',
  rate: { amount: 480, type: 'daily' },
  customAgreementConfig: { standardDailyHours: 10, overtimeTiersDaily: [] },
  conditions: { mileageRate: 0.3, mealPenalties: false },
}
/**
 * From 08:00 to 18:00 are exactly the ten standard hours of `sheet`, so only a later `wrapTime`
 * brings overtime.
 */
const day = (date: string, wrapTime = '18:00', more = {}) => ({
  id: date,
  timesheetProjectId: 's',
  date,
  dayType: 'SHOOT',
  callTime: '08:00',
  wrapTime,
  ...more,
})
/**
 * Ignores the key and fills in the English text, so the expected words are English whatever the
 * locale.
 */
const words = {
  t: (_: string, english: string, given = {}) => fillPlaceholders(english, given),
  locale: 'en',
}

it('names each kind of pay once, in its own unit, with sums that are those of the timesheet', () => {
  const days = [day('2026-02-02'), day('2026-02-03', '19:30', { mileageKm: 41 }), day('2026-02-04', '18:35')]
  const entries = computeProjectEntries([sheet], days).filter(isComputed) as ComputedEntry[]
  const lines = rules
    .timesheetToBillingLines(entries, sheet, words)
    .map((line, index) => rules.laborLineToInvoiceLine(line, index, 19))
  // An hour costs 480 / 10 = 48. The overtime of 2:05 h would read as 2.083 × 48 = 99.98, which
  // misses the 100.00 earned, so it becomes one flat sum with its hours in the text. The 41 km at
  // 0.30 multiply out exactly and stay counted.
  expect(
    lines.map(({ description, quantity, unit, unitPrice }) => [description, quantity, unit, unitPrice]),
  ).toEqual([
    ['Day rate, 1st AC\n2 – 4 February 2026', 3, 'day', 480],
    // 1:30 and 0:35 hours were rounded by themselves: 72.00 and 28.00.
    ['Overtime\n3 – 4 February 2026, 2:05 h', 1, 'flat', 100],
    ['Kilometers\n3 February 2026', 41, 'km', 0.3],
  ])
  expect(lines[0]?.timeEntryIds).toEqual(days.map(({ id }) => id))
  // `ofDay` is what the whole day earned, not the overtime alone: 480 + 72 + 12.30 for the
  // kilometers, and 480 + 28.
  expect(lines[1]?.timeEntryPay?.map(({ amount, ofDay }) => [amount, ofDay])).toEqual([
    [72, 564.3],
    [28, 508],
  ])
})

it('writes a down payment, and takes it off later at each of its rates', () => {
  const given = { netAmount: 1000, customerSnapshot: { name: 'F' }, linkedProjectId: 'p' }
  // An index of 1.5 has to be cut to a whole number, as the description asserted below begins with
  // "1."
  const first = rules.buildAbschlagInvoice({ ...given, abschlagIndex: 1.5 })
  expect(first).toMatchObject({ isAbschlag: true, invoiceNumber: null, total: 1190 })
  expect(first.lineItems?.[0]?.description).toBe('1. Abschlagszahlung')
  const paid: Invoice = { ...first, status: 'paid', invoiceNumber: 'RE-2026-0001', invoiceDate: '2026-02-03' }
  expect(rules.openChainOf([paid], 'p')).toBe(first.chainId)
  const [deduction] = rules.deductionLines(paid, [], words)
  expect(deduction).toMatchObject({ unitPrice: -1000, taxRate: 19 })
  expect(deduction?.description).toContain(
    'RE-2026-0001 of 3 February 2026: 1,000.00 EUR net, 190.00 EUR VAT',
  )
  // A small business has charged none, whatever its lines say.
  const untaxed: Invoice = { ...paid, taxTreatment: 'kleinunternehmer' }
  // The net sum is still taken off in full, but at 0 %, so no VAT is deducted that was never
  // charged.
  expect(rules.deductionLines(untaxed, [], words)).toMatchObject([{ unitPrice: -1000, taxRate: 0 }])
})

// The invoice starts with the project's own dates, 2 to 6 February, while work ended on the 3rd.
// Days that still equal the project's give way to those worked; an end that differs from it, or
// lines already on the invoice, keep the days as they are.
it.each([
  ['new', {}, ['2026-02-02', '2026-02-03']],
  ['new, with a day of its own', { leistungsdatumEnd: '2026-02-05' }, ['2026-02-02', '2026-02-05']],
  ['with lines', { lineItems: [{ id: 'focus' }] as Invoice['lineItems'] }, ['2026-02-02', '2026-02-06']],
])(
  'names only days on which the service was given, on an invoice that is %s',
  (_case, invoice, [first, last]) => {
    const days = { leistungsdatumStart: '2026-02-02', leistungsdatumEnd: '2026-02-06' }
    const project = { rental_start_date: '2026-02-02', rental_end_date: '2026-02-06' } as Project
    const worked = { leistungsdatumStart: '2026-02-02', leistungsdatumEnd: '2026-02-03' }
    expect(rules.serviceDaysWith({ ...days, ...invoice }, worked, project)).toEqual({
      leistungsdatumStart: first,
      leistungsdatumEnd: last,
    })
  },
)

it.each([
  ['its days where it has no other words', 'de', {}, 'Travel expenses, 3.3. – 5.3.2027'],
  ['the same days with the month as a word', 'en', {}, 'Travel expenses, 3 – 5 March 2027'],
  ['its name', 'de', { description: 'Recce' }, 'Recce'],
])('bills a trip by %s', (_, locale, more, description) => {
  const travel = { startAt: '2027-03-03T08:00', endAt: '2027-03-05T18:00' }
  const trip = { id: 'trip', kind: 'travel' as const, travel, amountOriginal: 56, ...more }
  // Only the locale changes, so the "de" row has English words beside a German date.
  const paper = { ...words, locale }
  expect(rules.expenseToInvoiceLine(trip, { paper })).toMatchObject({ description, unitPrice: 56 })
})

it('knows from when to when people and gear were there, also after a day of the shoot was called off', () => {
  // The stylist comes on 8 and 12 January, the first of them before any shooting, which sets the
  // days of the crew apart from those of the project.
  const project = (...shootingPeriods: [start: string, end: string][]): Project => ({
    id: 'p',
    name: '',
    categories: [],
    temporaryGear: [],
    temporaryCrew: [{ id: 'stylist', dateMode: 'specific', specificDates: ['2027-01-08', '2027-01-12'] }],
    shootSchedule: {
      prepPeriods: [],
      shootingPeriods: shootingPeriods.map(([start, end]) => ({ start, end })),
      returnDays: [],
    },
  })
  const paper = (leistungsdatumStart: string, leistungsdatumEnd: string) => ({
    leistungsdatumStart,
    leistungsdatumEnd,
  })
  const planned = project(['2027-01-12', '2027-01-14'])
  const withStylist = paper('2027-01-08', '2027-01-14')
  const crewIds = ['stylist']
  expect(rules.serviceDaysOfProject(planned)).toEqual(paper('2027-01-12', '2027-01-14'))
  expect(rules.daysOfCrew(planned, crewIds)).toEqual(paper('2027-01-08', '2027-01-12'))
  // The paper runs from the stylist's first day to the last day of the shoot, which is still right
  // for both, so there is nothing to move.
  expect(rules.movedServiceDays(withStylist, planned, { crewIds })).toBeNull()

  // The 13th is dropped and the 15th added, which leaves three shooting days: 12, 14 and 15. An
  // invoice for three days therefore has its end moved to the 15th.
  const madeUp = project(['2027-01-12', '2027-01-12'], ['2027-01-14', '2027-01-15'])
  const moved = (quantity: number) =>
    rules.movedServiceDays(paper('2027-01-12', '2027-01-14'), madeUp, { lines: [{ unit: 'day', quantity }] })
  expect(moved(3)).toEqual(paper('2027-01-12', '2027-01-15'))
  // Two days of the three: the invoice may be for a part of the job.
  expect(moved(2)).toBeNull()
})

it('lists quotes of one day with the latest first', () => {
  // The issue date is the same for all, so `createdAt` has to decide. The hours are mixed so that
  // neither the given order nor its reverse would pass.
  const quotes = ['09', '11', '10'].map((hour) => ({
    id: hour,
    quoteNumber: `ANG-${hour}`,
    issueDate: '2027-01-02',
    createdAt: `2027-01-02T${hour}:00:00.000Z`,
  }))
  expect(rules.sortLinkedQuotes(quotes).map(({ id }) => id)).toEqual(['11', '10', '09'])
})
