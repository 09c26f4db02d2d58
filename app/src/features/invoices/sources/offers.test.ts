import { expect, it } from 'vitest'
import { listOffers, lostItemLines, lostItemsOf, type OfferGroup, proposedKeys } from './offers'

it('offers lost gear of the project until it stands on an invoice', () => {
  const lost = { id: 'l', name: 'ND filter', quantity: 2, unitPrice: 80, linkedDamageReportId: 'r' }
  const drafts = [
    { id: 'a', projectId: 'p', lineItems: [lost, { id: 'handed over', name: 'Camera' }] },
    { id: 'b', projectId: 'q', lineItems: [{ ...lost, id: 'm' }] },
  ]
  const lostItems = lostItemsOf(drafts, 'p')
  const rest = { pricing: [], sheets: new Map(), expenses: [], projectId: 'p', today: '2026-12-24' }
  const offer = (lineItems: ReturnType<typeof lostItemLines>) =>
    listOffers({ ...rest, lostItems, invoice: { id: 'new' }, invoices: [{ id: 'i', lineItems }] })[0]
      ?.offers[0]
  expect(offer([])).toMatchObject({ name: '2× ND filter', amount: 160, billedOn: undefined })
  const lines = lostItemLines(lostItems, new Set(['lostItem:l']), 19)
  expect(lines).toMatchObject([{ description: 'ND filter', quantity: 2, unitPrice: 80, taxRate: 19 }])
  expect(offer(lines)?.billedOn?.id).toBe('i')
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
  expect(proposedKeys(groups, false)).toEqual(['a'])
  expect(proposedKeys(groups, true)).toEqual(['a', 'b'])
  expect(proposedKeys(groups.slice(1), false)).toEqual(['b'])
})
