/*
 * Runs a backup through a full circle: receipts of expenses and a slip of the cash book are
 * stored, zipped, unpacked into a second, empty storage and read again there. The records stay in
 * memory throughout, so what is put to the test is whether the files return under the names that
 * the records know.
 */
import { expect, it, vi } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { readReceipt } from '@/data/receipts/services/receiptFiles'
import { type CashBookEntry, cashBookEntries } from '@/data/records/cashBookEntries'
import { buildZipBackup, extractZipBackup } from '@/data/storage-service/zipBackup'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import { attachToEntry, readEntryReceipt } from '../cashbook'
import { addRecord, getRecord, loadRecords, loadWholeState } from '../records'
import { replaceAppState } from '../state'
import { createExpense, takeReceipts } from '.'

it('brings every receipt back on an empty device', async () => {
  vi.stubGlobal('navigator', { language: 'en', storage: inMemoryStorage() })
  replaceAppState(createEmptyState())
  await takeReceipts([new File(['%PDF one'], 'one.pdf'), new File(['%PDF two'], 'two.pdf')])
  // Has no file, so reading its receipt gives undefined, which the filter at the end drops.
  createExpense({ vendor: 'Without one' })
  await loadRecords(cashBookEntries)
  addRecord(cashBookEntries, {
    id: 'tip',
    sourceType: 'native',
    immutableSince: '2026-01-01',
  } as CashBookEntry)
  await attachToEntry('tip', new File(['%PDF slip'], 'slip.pdf'))
  const state = (await loadWholeState())()
  const { blob, imageCount } = await buildZipBackup(state as never)
  // Three files were attached, but this count is expected to be two.
  expect(imageCount).toBe(2)

  // From here on, a file can be read only if the zip brought it.
  vi.stubGlobal('navigator', { language: 'en', storage: inMemoryStorage() })
  await extractZipBackup(new Uint8Array(await blob.arrayBuffer()))
  const texts = await Promise.all(
    (state.expenses ?? []).map(async (expense) => (await readReceipt(expense))?.text()),
  )
  const slip = await readEntryReceipt(getRecord(cashBookEntries, 'tip') as CashBookEntry)
  expect(await slip?.text()).toBe('%PDF slip')
  expect(texts.filter(Boolean).sort()).toEqual(['%PDF one', '%PDF two'])
})
