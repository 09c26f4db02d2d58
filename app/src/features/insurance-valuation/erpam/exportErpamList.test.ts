import { expect, it, vi } from 'vitest'
import { addOwnedGear } from '@/core/owned-gear'
import { getRecord } from '@/core/records'
import { type ErpamLine, type InsuranceRow, valueOfRow } from '@/data/insurance'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { InsuranceEntry } from '../fleet/useInsuranceValuation'
import { exportErpamList } from './exportErpamList'

vi.mock('@/shared/utils/io/saveFile', () => ({ saveFile: vi.fn() }))

it('counts items as insured only once somebody has the list', async () => {
  const [item] = addOwnedGear([{ label: 'Velden 50', replacement_value: 70 }]) as [OwnedGearItem]
  const row: InsuranceRow = { kind: 'item', id: item.id, item, units: 1, policies: [] }
  const entry = { id: item.id, row, valueEach: valueOfRow(row) } as InsuranceEntry
  const line: ErpamLine = { name: '', model: '', serials: '', year: '', scope: 'mobile-eu', value: 70 }
  const head = { policyholder: 'Mira', policyNumber: 'SZ-9', date: '2026-02-19' }
  const policies = () => getRecord(ownedGear, item.id)?.insurance_policies ?? []
  vi.mocked(saveFile).mockResolvedValueOnce({ status: 'cancelled', method: 'file-picker' })
  expect(await exportErpamList({ chosen: [{ entry, line }], head })).toBe(false)
  expect(policies()).toEqual([])
  vi.mocked(saveFile).mockResolvedValueOnce({ status: 'saved', method: 'anchor' })
  expect(await exportErpamList({ chosen: [{ entry, line }], head })).toBe(true)
  expect(policies()).toMatchObject([{ policy_number: 'SZ-9', coverage_amount: 70 }])
})
