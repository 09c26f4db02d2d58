import { expect, it } from 'vitest'
import type { Quote } from '@/data/records/customerQuotes'
import { resolveConsumerQuoteLegal, resolveQuoteTaxTreatment } from '.'
import { renderWiderrufsbelehrung } from './renderWiderrufsbelehrung'

const seller = { name: 'Mira $& {EMAIL}', address: 'Lindenhof 3, 24103 Kiel', email: 'mira@vehling.example' }
const quote: Quote = { id: 'q', customerSnapshot: { name: 'Jorid', customerType: 'consumer' } }

it('fills each gap of the statutory texts once, and leaves out a telephone that nobody has', () => {
  const { widerrufsbelehrung: notice } = renderWiderrufsbelehrung(seller)
  expect(notice).toContain(
    'uns (Mira $& {EMAIL}, Lindenhof 3, 24103 Kiel, E-Mail mira@vehling.example) mittels',
  )
  const english = renderWiderrufsbelehrung({ ...seller, phone: '0431 1' }, 'en')
  expect(english.widerrufsbelehrung).toContain(', telephone 0431 1, e-mail')
  expect(english.musterWiderrufsformular).toContain('To Mira $& {EMAIL}, Lindenhof 3')
})

it('gives only consumers texts, and none in German without an address to write to', () => {
  const noMail = { ...seller, email: '' }
  expect(resolveConsumerQuoteLegal(quote, noMail).widerrufsbelehrung).toBeNull()
  expect(resolveConsumerQuoteLegal({ ...quote, language: 'en' }, noMail).widerrufsbelehrung).toBeTruthy()
  expect(resolveConsumerQuoteLegal({ id: 'q' }, seller).widerrufsbelehrung).toBeNull()
})

it.each([
  ['US', 'US', false],
  ['US', 'DE', true],
  ['GB', 'US', true],
])(
  'names rights of consumers where a seller in %s has a customer in %s: %s',
  (countryCode, customer, isNamed) => {
    const sold = { ...quote, customerSnapshot: { ...quote.customerSnapshot, countryCode: customer } }
    const legal = resolveConsumerQuoteLegal(sold, { ...seller, countryCode })
    expect([legal.requiresWiderrufsbelehrung, !!legal.widerrufsbelehrung]).toEqual([isNamed, isNamed])
  },
)

it.each([
  ['mietvertrag', '2026-12-31', false],
  ['mietvertrag', '2027-01-01', true],
  ['werkvertrag', '2027-01-01', false],
] as const)('warns of a long %s until %s: %s', (contractType, leistungsdatumEnd, active) => {
  const given = { ...quote, contractType, leistungsdatumStart: '2026-01-01', leistungsdatumEnd }
  expect(resolveConsumerQuoteLegal(given, seller).longTermWarning.active).toBe(active)
})

it('trusts an answer of VIES for 30 days', () => {
  const reverse = (viesValidatedAt: string | null): Quote => ({
    id: 'q',
    taxTreatment: 'reverse_charge',
    sentAt: '2026-03-31T10:00:00Z',
    viesValidatedAt,
    customerSnapshot: { ustIdNr: 'ATU12345678', countryCode: 'AT' },
  })
  expect(resolveQuoteTaxTreatment(reverse('2026-03-02T10:00:00Z')).viesFootnote).toBe(
    'USt-IdNr. ATU12345678 validiert via VIES am 2. März 2026',
  )
  for (const date of ['2026-02-28T10:00:00Z', null])
    expect(resolveQuoteTaxTreatment(reverse(date)).viesWarning).toContain('nicht erreichbar')
  expect(resolveQuoteTaxTreatment({ id: 'q', taxTreatment: 'other' as never }).suppressVat).toBe(false)
})
