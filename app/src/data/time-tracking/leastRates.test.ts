import { expect, it } from 'vitest'
import type { LeastRate } from '@/data/records/preference-sections/leastRates'
import { findLeastRate, leastRateKey } from '.'

const sheet = {
  agreementId: 'tv-ffs-2025',
  country: 'DE',
  role: '1st AC',
  rate: { type: 'daily' as const, currency: 'EUR' },
  startDate: '2026-05-04',
}
const rate = (id: string, others: Partial<LeastRate> = {}): LeastRate => ({
  id,
  agreementId: 'tv-ffs-2025',
  country: 'DE',
  role: '1st ac ',
  level: '',
  year: 2025,
  type: 'daily',
  currency: 'EUR',
  amount: 400,
  source: 'Rate table',
  ...others,
})

it.each([
  [
    'the newest that held by then',
    [rate('old', { year: 2024 }), rate('new'), rate('later', { year: 2027 })],
    'new',
  ],
  ['none of another role', [rate('other', { role: 'Gaffer' })], undefined],
  ['none for a week', [rate('week', { type: 'weekly' })], undefined],
  ['none of another country', [rate('austria', { country: 'AT' })], undefined],
])('finds %s', (_, own, id) => {
  const wanted = leastRateKey(sheet, '2026-12-30')
  expect(wanted && findLeastRate(wanted, own)?.id).toBe(id)
})

it('goes by the level where there is one, and by nothing where nobody says what they work as', () => {
  const own = [rate('role'), rate('level', { level: '5', role: '' })]
  const wanted = leastRateKey({ ...sheet, payLevel: '5' }, '2026-12-30')
  expect(wanted && findLeastRate(wanted, own)?.id).toBe('level')
  expect(leastRateKey({ ...sheet, role: ' ' }, '2026-12-30')).toBeNull()
})
