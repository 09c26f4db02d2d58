/*
 * Checks how quotes are seeded, mostly from the outside: a test puts records into the sources,
 * calls resolveQuoteSeed and looks at the crew lines and line items that come back. The helpers
 * for days and source lines are also tested directly at the end. The tests share one project with
 * a shoot of three days, one crew member and one row of own gear, and spread it into a new object
 * where they need more. On arrays, toMatchObject also compares the length, so an extra line fails
 * a test.
 */
import { expect, it } from 'vitest'
import { addressBookOf } from '@/data/contacts'
import type { ComputedEntry } from '@/data/time-tracking'
import type { Project } from '@/types'
import { isPerDiemOf } from '../perDiems'
import { countShootDays, dayRateOfTimesheet } from './days'
import { type QuoteSources, resolveQuoteSeed } from './resolveQuoteSeed'
import { ownedGearByProjectItem, pricedLineToQuoteLine, projectGearLineToQuoteLine } from './sourceLines'

const place = { ord: 1, taxRate: 19, projectId: 'p' }
const terms = {
  // Gives back the fallback text, so no translations need to be loaded.
  t: (_: string, text = '') => text,
  locale: 'de' as const,
  taxRate: 19,
  markupPercent: 25,
  currency: 'EUR',
  // Without lines by default; the tests of sub-rentals bring their own bill.
  billOf: () => [],
}
const owned = { id: 'a1', type: 'owned_user' as const, ownedGearItemId: 'cam' }
const item = { id: 'row', name: 'Camera', details: 'with lens', quantity: 2 }
/**
 * The shoot from 1 to 3 March gives the 3 days that many of the quantities below come from. The
 * cast is there because only some fields of a project are filled.
 */
const project = {
  id: 'p',
  name: 'Sturmtief',
  client: 'Halligkind',
  temporaryGear: [],
  categories: [{ id: 'c', name: 'Camera', items: [{ ...item, providerAssignments: [owned] }] }],
  crew: [{ id: 'ac', role: '1st AC', dayRate: 480 }],
  shootSchedule: { shootingPeriods: [{ start: '2026-03-01', end: '2026-03-03' }] },
} as unknown as Project

// The first four fail in parsing. "invoice:42" parses but has no builder, and "project:42" has one
// but finds no record in the empty sources.
it.each([
  ['project:', 'malformed'],
  [':42', 'malformed'],
  ['project', 'malformed'],
  [null, 'malformed'],
  ['invoice:42', 'unknownKind'],
  ['project:42', 'sourceMissing'],
])('makes nothing from %s: %s', (from, reason) => {
  expect(resolveQuoteSeed(from, {}, terms)).toEqual({ ok: false, reason })
})

it('sells who comes for some days only for these, without those on which they are away', () => {
  // One day away, within the five days of the booking: 5 − 1 = 4 days are sold.
  const away = [{ id: 'u', start: '2026-03-05', end: '2026-03-05' }]
  const booked = {
    dateMode: 'range',
    startDate: '2026-03-01',
    endDate: '2026-03-05',
    unavailablePeriods: away,
  }
  const steadicam = { id: 'st', role: 'Steadicam', dayRate: 700, ...booked }
  const projects = [{ ...project, temporaryCrew: [steadicam] } as unknown as Project]
  // The 1st AC has no dates of their own and follows the schedule with 3 days. The Steadicam's
  // booking reaches beyond the shoot and still counts in full.
  expect(resolveQuoteSeed('project:p', { projects }, terms)).toMatchObject({
    seed: {
      crewLines: [
        { role: '1st AC', days: 3 },
        { role: 'Steadicam', days: 4 },
      ],
      lineItems: [{ quantity: 3 }, { description: 'Steadicam', quantity: 4, unitPrice: 700 }],
    },
  })
})

it('offers crew, own gear that goes out with it, and what others supply with the markup, and names what has no price', () => {
  // The final price covers everything: 600 for 2 pieces over 3 days is 600 / 6 = 100 per piece and
  // day.
  const pricing = {
    finalPrice: 600,
    rentalDays: 3,
    quantity: 2,
    pricePerDay: 100,
    unitPrice: 100,
    basePrice: 200,
  }
  const gear = { id: 'a1', item, pricing, hasPrice: true, ownedIds: ['cam'] }
  const rented = { ...gear, id: 'a2', item: { ...item, id: 'other', name: 'Crane', details: '' } }
  // Nobody has named a price for this one, so it must turn up in the list of unpriced gear and not
  // among the lines.
  const unpriced = { ...rented, id: 'a3', item: { ...item, id: 'dolly', name: 'Dolly' }, hasPrice: false }
  const assignment = { id: 'a2', type: 'rental' as const }
  const sources: QuoteSources = {
    projects: [project],
    rentalSummary: [
      { providerId: 'me', assignment: owned, isOwn: true, lineItems: [gear] },
      { providerId: 'house', assignment, isOwn: false, lineItems: [rented, unpriced] },
    ],
  }
  const answer = resolveQuoteSeed('project:p', sources, terms)
  // Own gear keeps its 100. The crane gets 25 percent on top, 100 × 1.25 = 125, and keeps the 100
  // as its cost. The order runs on from crew to gear.
  expect(answer).toMatchObject({
    seed: {
      projectId: 'p',
      customerSnapshot: { name: 'Halligkind', projectNameAtCreation: 'Sturmtief' },
      leistungsdatumStart: '2026-03-01',
      leistungsdatumEnd: '2026-03-03',
      crewLines: [{ role: '1st AC', days: 3 }],
      lineItems: [
        { ord: 1, description: '1st AC', quantity: 3, unitPrice: 480, sourceRef: { kind: 'crew', id: 'ac' } },
        { ord: 2, quantity: 6, unitPrice: 100, gearRef: { id: 'cam', baseQuantity: 2, days: 3 } },
        { ord: 3, description: 'Crane', unitPrice: 125, rawCost: 100, markupPercentApplied: 25 },
      ],
    },
    unpriced: ['2× Dolly'],
  })
})

it('counts one person once, and asks for a day rate in another currency', () => {
  // A timesheet that matches the crew member by role unless a test says otherwise, with a rate
  // that differs from theirs to show which of the two is used.
  const sheet = (more: object) => ({
    id: 's',
    linkedProjectId: 'p',
    role: '1st AC',
    rate: { amount: 600, type: 'daily' as const },
    ...more,
  })
  const crewIn = (...sheets: object[]) => {
    const answer = resolveQuoteSeed(
      'project:p',
      { projects: [project], timesheets: sheets.map(sheet) },
      terms,
    )
    return answer.ok ? answer.seed.crewLines : []
  }
  // The matching role makes both one person, and the project's 480 goes before the timesheet's
  // 600.
  expect(crewIn({})).toMatchObject([{ id: 'ac', dayRate: 480, isMe: true }])
  // Another role is another person, who comes first, at the rate of the timesheet.
  expect(crewIn({ role: 'DIT' })).toMatchObject([{ dayRate: 600, isMe: true }, { dayRate: 480 }])
  const rate = { amount: 600, type: 'daily', currency: 'CHF' }
  // Francs can't stand on a quote in euros, and no rate is made up or converted.
  expect(crewIn({ rate })).toMatchObject([{ isMe: true }])
  // A separate check, since toMatchObject says nothing about keys that it isn't given.
  expect(crewIn({ rate })?.[0]).not.toHaveProperty('dayRate')
  // Preparation and shoot may have a timesheet each: one of them says what a day costs, whichever comes first.
  const prep = { role: 'Prep', rate: {} }
  // Without a rate here, the helper's 600 applies. It has to win over the 300 of the earlier
  // travel, and over preparation, which has no rate or one in francs.
  const shoot = { role: 'DIT', startDate: '2026-03-01' }
  const travel = { role: 'DIT', startDate: '2026-02-01', rate: { amount: 300, type: 'daily' } }
  // The same timesheets in different orders, as the result must not hang on which is read first.
  for (const sheets of [
    [prep, shoot, travel, { rate, role: 'Prep' }],
    [travel, shoot, prep],
  ])
    expect(crewIn(...sheets)).toMatchObject([{ role: 'DIT', dayRate: 600, isMe: true }, { dayRate: 480 }])
  // It is enough that one of several timesheets has the role of the crew member: no second line
  // appears.
  expect(crewIn(prep, {})).toMatchObject([{ id: 'ac', isMe: true }])
})

it('sells whoever writes the quote once, though their timesheet calls them by another name', () => {
  const contacts = addressBookOf([{ id: 'mira', name: 'Mira Vehling', isProfileContact: true }])
  const crew = [{ id: 'ac', contactId: 'mira', name: 'Mira Vehling', role: '1st AC', dayRate: 480 }]
  const rate = { amount: 480, type: 'daily' as const }
  // The timesheet holds the id of the contact where the crew has the full name, and both must lead
  // to the same person.
  const timesheets = [{ id: 's', linkedProjectId: 'p', role: '1st AC', crewMemberName: 'mira', rate }]
  const answer = resolveQuoteSeed(
    'project:p',
    { projects: [{ ...project, crew }], timesheets, contacts },
    terms,
  )
  // Exactly one line, which keeps the id of the crew member.
  expect(answer.ok && answer.seed.crewLines).toMatchObject([{ id: 'ac', isMe: true }])
})

it('takes nobody else for whoever writes the quote, though a production keeps their hours', () => {
  const contacts = addressBookOf([
    { id: 'tessa', name: 'Tessa Brandt', isProfileContact: true },
    { id: 'ida', name: 'Ida Krohn' },
  ])
  const crew = [{ id: 'dop', contactId: 'ida', name: 'Ida Krohn', role: 'DoP', dayRate: 1000 }]
  const rate = { amount: 1000, type: 'daily' as const }
  // The name on this timesheet belongs to the crew member, not to the contact that is marked as
  // the profile.
  const timesheets = [{ id: 's', linkedProjectId: 'p', role: 'DoP', crewMemberName: 'Ida Krohn', rate }]
  const answer = resolveQuoteSeed(
    'project:p',
    { projects: [{ ...project, crew }], timesheets, contacts },
    terms,
  )
  // A failed seed becomes an empty list, so the checks below fail plainly instead of the
  // destructuring.
  const [dop, ...others] = (answer.ok && answer.seed.crewLines) || []
  expect(dop).toMatchObject({ id: 'dop', isTimeTracked: true })
  // The tracked hours must not mark the crew member as whoever writes the quote, nor add a line
  // for the latter.
  expect([dop?.isMe, others]).toEqual([undefined, []])
})

it('charges the meals of each person by themselves, and takes nobody else’s for those of whoever writes the quote', () => {
  const contacts = addressBookOf([
    { id: 'tessa', name: 'Tessa Brandt', isProfileContact: true },
    { id: 'ida', name: 'Ida Krohn' },
  ])
  const crew = [
    { id: 'ac', contactId: 'tessa', name: 'Tessa Brandt', role: '1st AC', dayRate: 480 },
    { id: 'dop', contactId: 'ida', name: 'Ida Krohn', role: 'DoP', dayRate: 1000 },
  ]
  // The name serves as the id too, so an entry can point to a timesheet by the name of its person.
  const sheetOf = (crewMemberName: string) => ({ id: crewMemberName, linkedProjectId: 'p', crewMemberName })
  const entry = (timesheetProjectId: string, perDiem: number) =>
    ({ id: `${timesheetProjectId} ${perDiem}`, timesheetProjectId, perDiem }) as ComputedEntry
  // Answers with one list per crew line, in their order, of the quantity and price of that
  // person's allowances.
  const mealsAfter = (...timesheetEntries: ComputedEntry[]) => {
    const timesheets = [sheetOf('Tessa Brandt'), sheetOf('Ida Krohn')]
    const sources = { projects: [{ ...project, crew }], timesheets, contacts, timesheetEntries }
    const answer = resolveQuoteSeed('project:p', sources, terms)
    const { lineItems = [], crewLines = [] } = answer.ok ? answer.seed : {}
    return crewLines.map((person) =>
      lineItems.filter(isPerDiemOf(person)).map(({ quantity, unitPrice }) => [quantity, unitPrice]),
    )
  }
  // One noted day is enough to sell the allowance for all 3 shoot days. The other person has noted
  // none and gets no line.
  expect(mealsAfter(entry('Ida Krohn', 28))).toEqual([[], [[3, 28]]])
  // With both noted, each keeps their own price; a shared average would be 21.
  expect(mealsAfter(entry('Tessa Brandt', 14), entry('Ida Krohn', 28))).toEqual([[[3, 14]], [[3, 28]]])
})

it('charges for a rental the tax that the rental has', () => {
  const rental = { id: 'r', tax_treatment: 'reverse_charge' }
  // The rate of 0 is given, so it must stay and not be replaced by the 19 of the terms.
  const billOf = () => [{ id: 'l', quantity: 1, unitPrice: 100, taxRate: 0 }]
  const seedFor = (isSmallBusiness: boolean) =>
    resolveQuoteSeed('subrental:r', { subrentals: [rental] }, { ...terms, billOf, isSmallBusiness })
  expect(seedFor(false)).toMatchObject({
    seed: { taxTreatment: 'reverse_charge', lineItems: [{ taxRate: 0 }] },
  })
  // Whoever charges no tax gets no treatment from the rental, so the key has to be absent.
  expect(seedFor(true)).not.toHaveProperty('seed.taxTreatment')
})

it('tells the renter terms and deposit of a rental below its prices', () => {
  const rental = { id: 'r', notes: 'Insured by the renter', deposit_amount: 500 }
  const billOf = () => [{ id: 'l', description: 'Camera', quantity: 1, unitPrice: 100, taxRate: 19 }]
  const answer = resolveQuoteSeed('subrental:r', { subrentals: [rental] }, { ...terms, billOf })
  // Bill first, then notes, then deposit, numbered in one run. The deposit's wording comes from
  // elsewhere, so only a part of it is compared.
  expect(answer.ok && answer.seed.lineItems).toMatchObject([
    { kind: 'regular', description: 'Camera', ord: 1 },
    { kind: 'freetext', description: 'Insured by the renter', ord: 2 },
    { kind: 'freetext', description: expect.stringContaining('Deposit'), ord: 3 },
  ])
})

it('prices gear by its final price, else by the day, and seeds with a total by that', () => {
  // Two pieces for 3 days make a quantity of 6, so a final price of 600 gives 100 each.
  const gearAt = (finalPrice: number) =>
    projectGearLineToQuoteLine({ item, pricing: { rentalDays: 3, finalPrice, pricePerDay: 90 } }, place)
  expect(gearAt(600)).toMatchObject({
    id: 'row',
    quantity: 6,
    unitPrice: 100,
    description: 'Camera — with lens',
  })
  // A final price of 0 counts as none, and the price per day takes its place.
  expect(gearAt(0).unitPrice).toBe(90)
  // A quantity of 0 becomes 1 and the total its unit price. Without an id, the line takes its ord
  // as one.
  expect(pricedLineToQuoteLine({ quantity: 0, totalPrice: 50 }, place)).toMatchObject({
    id: '1',
    quantity: 1,
    unitPrice: 50,
  })
})

it('finds the first own item behind a row', () => {
  // The first is own gear but names no item, so the search has to go on to the second.
  const assignments = [
    { id: '1', type: 'owned' },
    { id: '2', type: 'owned_contact', ownedGearItemId: 'lens' },
  ]
  const row = (id: string, providerAssignments: object[]) => ({ id, providerAssignments })
  // The second row has only a rental. Its item id must not count, so this row is missing from the
  // result.
  const items = [row('x', assignments), row('y', [{ id: '3', type: 'rental', ownedGearItemId: 'no' }])]
  const forOneDay = items.map((item) => ({ ...item, id: `${item.id} for a day` }))
  const project = { categories: [{ items }], temporaryGear: [{ items: forOneDay }] }
  // Rows of the temporary gear are searched like those of the categories.
  expect([...ownedGearByProjectItem(project as never)]).toEqual([
    ['x', 'lens'],
    ['x for a day', 'lens'],
  ])
})

it('counts shooting days, and what a day costs', () => {
  const shot = (start: string, end?: string) =>
    countShootDays({ shootSchedule: { shootingPeriods: [{ start, end }] } } as never)
  // Both ends count, a reversed period gives 0 instead of a negative number, and a period without
  // an end is one day.
  expect([shot('2026-03-01', '2026-03-03'), shot('2026-03-03', '2026-03-01'), shot('2026-03-01')]).toEqual([
    3, 0, 1,
  ])
  expect(countShootDays({} as never)).toBe(0)
  const rated = (type: 'hourly' | 'weekly', amount: number) =>
    dayRateOfTimesheet({ id: 's', rate: { type, amount } })
  // No rules name daily hours here, so 10 apply: 50 × 10 = 500.
  expect(rated('hourly', 50)).toEqual({ dayRate: 500, baseHours: 10, currency: 'EUR' })
  // A week is paid as five days: 2500 / 5 = 500.
  expect(rated('weekly', 2500).dayRate).toBe(500)
})
