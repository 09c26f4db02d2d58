/*
 * Runs the export on real records with just the saving replaced, then reads the table back from
 * the file that would have been saved.
 */
import { expect, it, vi } from 'vitest'
import { addOwnedGear } from '@/core/owned-gear'
import { addRecord } from '@/core/records'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { saveFile } from '@/shared/utils/io/saveFile'
import { exportHistory } from './exportHistory'

// Vitest lifts this above the imports, so exportHistory gets the mock and its first argument can
// be inspected.
vi.mock('@/shared/utils/io/saveFile', () => ({ saveFile: vi.fn() }))

it('tells the tax adviser what each rental of an item has brought', async () => {
  const [lens] = addOwnedGear([{ label: 'Velden 50' }])
  const line = { id: 'l', gear_id: lens?.id ?? '', quantity: 1, price: 30 }
  // The lines come to 30 + 10 = 40, of which the lens makes 30, or three quarters. Of the subtotal
  // of 80 it has thus earned 60, not its list price of 30.
  addRecord(rentalTransactions, {
    status: 'completed',
    renter_name: 'Hallig Film',
    start_date: '2026-11-02',
    end_date: '2026-11-03',
    subtotal: 80,
    items: [line, { id: 'o', name: 'Cable', quantity: 1, price: 10 }],
  })
  // The lens is the sole line, so its share is 1 and the full 30 counts. Being in francs, it is
  // expected among the notes, with the income cell empty.
  addRecord(rentalTransactions, {
    status: 'completed',
    renter_name: 'Limmat Film',
    currency: 'CHF',
    start_date: '2026-12-02',
    end_date: '2026-12-02',
    subtotal: 30,
    items: [line],
  })
  await exportHistory({ ...lens, __title: 'Velden 50' } as ListedGear)
  const [[file] = []] = vi.mocked(saveFile).mock.calls
  // Currency formatting may put a no-break space between figure and code, which would fail the
  // comparison with a plain one.
  const table = (await (file as Blob).text()).replaceAll('\u00a0', ' ')
  expect(table).toContain('2.11.2026,3.11.2026,Rented out,,,60,Hallig Film')
  expect(table).toContain('2.12.2026,2.12.2026,Rented out,30.00 CHF,,,Limmat Film')
})
