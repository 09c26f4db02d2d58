import { expect, it } from 'vitest'
import type { ProviderPricing } from '@/data/projects'
import type { Invoice } from '@/data/records/invoices'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { ComputedEntry } from '@/data/time-tracking'
import { readBilled } from './billed'
import {
  canTake,
  expenseLines,
  gearLines,
  listOffers,
  lostItemLines,
  lostItemsOf,
  type OfferGroup,
  proposedOffers,
} from './offers'

const keysOf = (...given: Parameters<typeof proposedOffers>) => proposedOffers(...given).map(({ key }) => key)

const euros = { currency: 'EUR', usualCurrency: 'EUR' }

const books = (...invoices: Invoice[]) => ({
  invoices,
  billed: readBilled({
    invoices,
    quotes: [],
    expenses: [],
    rentals: [],
    sets: [],
    sheets: new Map(),
    versions: [],
    gearOf: () => [],
    projectOf: () => undefined,
  }),
})

it('offers lost gear of the project until it stands on an invoice', () => {
  const lost = { id: 'l', name: 'ND filter', quantity: 2, unitPrice: 80, linkedDamageReportId: 'r' }
  const drafts = [
    { id: 'a', projectId: 'p', lineItems: [lost, { id: 'handed over', name: 'Camera' }] },
    { id: 'b', projectId: 'q', lineItems: [{ ...lost, id: 'm' }] },
  ]
  const lostItems = lostItemsOf(drafts, 'p')
  const rest = { ...euros, pricing: [], sheets: new Map(), expenses: [], projectId: 'p', today: '2026-12-24' }
  const offer = (lineItems: ReturnType<typeof lostItemLines>) =>
    listOffers({ ...rest, lostItems, invoice: { id: 'new' }, ...books({ id: 'i', lineItems }) })[0]?.offers[0]
  expect(offer([])).toMatchObject({ name: '2× ND filter', amount: 160, billedOn: undefined })
  const lines = lostItemLines(lostItems, new Set(['lostItem:l']), 19)
  expect(lines).toMatchObject([{ description: 'ND filter', quantity: 2, unitPrice: 80, taxRate: 19 }])
  expect(offer(lines)?.billedOn).toMatchObject({ invoice: { id: 'i' } })
})

it('proposes what was paid in advance, and own gear only of a project that somebody named', () => {
  const groups = [
    {
      id: 'downPayments',
      kind: 'downPayments',
      isTicked: true,
      offers: [{ key: 'a', name: '', amount: -300 }],
    },
    { id: 'own', kind: 'provider', isTicked: true, offers: [{ key: 'b', name: '', amount: 810 }] },
  ] as unknown as OfferGroup[]
  expect(keysOf(groups, false)).toEqual(['a'])
  expect(keysOf(groups, true)).toEqual(['a', 'b'])
  expect(keysOf(groups.slice(1), false)).toEqual(['b'])
})

const project = { ...euros, sheets: new Map(), lostItems: [], projectId: 'p', today: '2026-12-24' }
const own = {
  providerId: 'me',
  isOwn: true,
  assignment: { id: '', type: 'owned_user' },
  lineItems: [
    {
      id: 'row',
      hasPrice: true,
      ownedIds: ['camera'],
      item: { id: 'row', name: 'Camera', quantity: 1 },
      pricing: { pricePerDay: 100, rentalDays: 2, finalPrice: 200, quantity: 1 },
    },
  ],
} as unknown as ProviderPricing

it('shows what a small business adds: whole prices of expenses, and no VAT on gear', () => {
  const lens = { id: 'lens', amountOriginal: 119, taxAmountOriginal: 19 }
  const given = { ...project, pricing: [], invoice: { id: 'new' }, ...books(), expenses: [lens] }
  const keys = new Set(['expense:lens', 'gear:row'])
  for (const isSmallBusiness of [false, true]) {
    const [group] = listOffers({ ...given, vatStatus: { isSmallBusiness } })
    const [line] = expenseLines([lens], keys, { vatStatus: { isSmallBusiness } })
    expect(group?.offers[0]?.amount).toBe(line?.lineNet)
  }
  expect(gearLines(own, keys, 0)).toMatchObject([{ quantity: 2, unitPrice: 100, taxRate: 0 }])
})

it('offers no receipt in another currency before it has an exchange rate', () => {
  const taxi = { id: 'taxi', amountOriginal: 5000, currencyOriginal: 'JPY' }
  const given = { ...project, pricing: [], invoice: { id: 'new' }, ...books() }
  const amounts = (more: object) =>
    listOffers({ ...given, expenses: [{ ...taxi, ...more }] })[0]?.offers.map(({ amount }) => amount)
  expect([amounts({}), amounts({ amountEur: 30.5 })]).toEqual([[null], [30.5]])
})

it('proposes no gear of a job whose quote was billed', () => {
  const sourceRef = { kind: 'quote', id: 'q' }
  const billed = { id: 'i', lineItems: [{ id: 'l', sourceRef }], sourceRefs: [sourceRef] }
  const proposed = (linkedProjectId: string) =>
    keysOf(
      listOffers({
        ...project,
        pricing: [own],
        expenses: [],
        invoice: { id: 'new' },
        ...books({ ...billed, linkedProjectId }),
      }),
      true,
    )
  expect([proposed('p'), proposed('another')]).toEqual([[], ['gear:row']])
})

it('keeps an invoice in one currency: that of its lines, else of what comes first', () => {
  const sheet = { id: 's', rate: { amount: 600, type: 'daily', currency: 'CHF' } }
  const day = { id: 'd', date: '2026-12-01', totalEarnings: 600, payLines: [] } as unknown as ComputedEntry
  const taxi = { id: 'taxi', amountOriginal: 40, amountEur: 42, currencyOriginal: 'CHF' }
  const given = {
    ...project,
    pricing: [own],
    sheets: new Map([[sheet as TimesheetProject, [day]]]),
    expenses: [taxi],
    invoice: { id: 'new', linkedTimesheetId: 's' },
    ...books(),
  }
  const groups = listOffers({ ...given, currency: 'CHF' })
  expect(keysOf(groups, true)).toEqual(['timeEntry:d'])
  expect(keysOf(groups, true, 'EUR')).toEqual(['gear:row'])
  const offers = groups.flatMap((group) => group.offers)
  expect(offers.filter((offer) => canTake(offer, 'CHF')).map(({ key, amount }) => [key, amount])).toEqual([
    ['timeEntry:d', 600],
    ['expense:taxi', 40],
  ])
})
