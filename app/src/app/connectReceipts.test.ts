import type { SupabaseClient } from '@supabase/supabase-js'
import { expect, it, vi } from 'vitest'
import { addRecord, getLoaded, loadRecords } from '@/core/records'
import { keepReceipt } from '@/data/receipts/services/receiptFiles'
import { expenses } from '@/data/records/expenses'
import { inMemoryStorage } from '../../test/privateFileSystem'
import { connectReceipts } from './connectReceipts'

it.each([
  ['may not take the place of one that was agreed', 403, 0],
  ['is nothing that the server keeps', 415, 1],
])('sends all others at once where a receipt %s', async (_, status, noted) => {
  vi.stubGlobal('navigator', { storage: inMemoryStorage(), onLine: true })
  vi.stubGlobal('window', new EventTarget())
  await loadRecords(expenses)
  for (const id of ['taxi', 'hotel', 'train']) {
    const receipt = await keepReceipt(new Blob([`%PDF ${id}`]), id)
    addRecord(expenses, { id, ...receipt })
  }
  const sent: string[] = []
  const upload = async (path: string) => {
    sent.push(path)
    return { error: sent.length === 1 ? { status, message: 'No' } : null }
  }
  const files = { list: async () => ({ data: [], error: null }), upload }
  const client = { storage: { from: () => files } } as unknown as SupabaseClient
  const receipts = connectReceipts(client, 'tilda', () => true)
  const stop = receipts.lead()
  await vi.waitFor(() => expect(sent).toHaveLength(3), 3000)
  expect(receipts.listRefused()).toEqual([sent[0]?.replace('tilda', 'receipts')])
  expect(getLoaded(expenses).filter(({ refusedReceipt }) => refusedReceipt)).toHaveLength(noted)
  stop()
})
