import { expect, it, vi } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { readReceipt } from '@/data/receipts/services/receiptFiles'
import { type Expense, expenses } from '@/data/records/expenses'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import { getRecord } from '../records'
import { replaceAppState } from '../state'
import { arrangeReceiptPages, takeReceipts } from '.'

/** Puts pages in order, and the file takes as much room as before. */
class PageWorker {
  onmessage?: (message: { data: unknown }) => void
  async postMessage({ files: [file], options }: { files: File[]; options: { order: string } }) {
    const text = (await file?.text()) ?? ''
    const pages = options.order.split(',').map((place) => text.split(' ')[Number.parseInt(place, 10)])
    const result = new Blob([['%PDF', ...pages].join(' ')])
    this.onmessage?.({ data: { type: 'done', result: { success: true, result, filename: 'receipt.pdf' } } })
  }
  terminate() {}
}

it('puts the pages of a receipt in order, so that other devices notice, and back', async () => {
  vi.stubGlobal('navigator', { language: 'en', storage: inMemoryStorage() })
  vi.stubGlobal('Worker', PageWorker)
  replaceAppState(createEmptyState())
  const [taken] = await takeReceipts([new File(['%PDF bar room'], 'hotel.pdf')])
  const id = taken && 'expenseId' in taken ? taken.expenseId : ''
  const expense = () => getRecord(expenses, id) as Expense
  const text = async () => (await readReceipt(expense()))?.text()
  const { attachmentBytes } = expense()

  const places = [2, 1].map((page) => ({ page, turn: 0 }))
  const putBack = await arrangeReceiptPages(id, (await readReceipt(expense())) as Blob, places)
  expect((await text())?.trim()).toBe('%PDF room bar')
  expect(expense().attachmentBytes).not.toBe(attachmentBytes)
  putBack()
  await vi.waitFor(async () => expect(await text()).toBe('%PDF bar room'))
})
