import { expect, it, vi } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { readReceipt } from '@/data/receipts/services/receiptFiles'
import { type Expense, expenses } from '@/data/records/expenses'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import { getRecord } from '../records'
import { replaceAppState } from '../state'
import { arrangeReceiptPages, attachReceipt, takeReceipts } from '.'

/** Puts pages in order, and the file takes as much room as before; what stands behind its end is gone. */
class PageWorker {
  onmessage?: (message: { data: unknown }) => void
  async postMessage({ files: [file], options }: { files: File[]; options: { order: string } }) {
    const text = (await file?.text())?.trim() ?? ''
    // The word %PDF has index 0, so page numbers count from 1 without a shift: order 2,1 makes
    // "room bar" of "bar room".
    const pages = options.order.split(',').map((place) => text.split(' ')[Number.parseInt(place, 10)])
    const result = new Blob([['%PDF', ...pages].join(' ')])
    this.onmessage?.({ data: { type: 'done', result: { success: true, result, filename: 'receipt.pdf' } } })
  }
  terminate() {}
}

it('puts the pages of a receipt in order, so that other devices notice, and back', async () => {
  vi.stubGlobal('navigator', { language: 'en', storage: inMemoryStorage() })
  vi.stubGlobal('Worker', PageWorker)
  // Makes the random tail one line break long. The first swap turns 13 bytes into 14; the second
  // would come to 14 again, so it gets one more and ends at 15.
  vi.spyOn(Math, 'random').mockReturnValue(0)
  replaceAppState(createEmptyState())
  const [taken] = await takeReceipts([new File(['%PDF bar room'], 'hotel.pdf')])
  const id = taken && 'expenseId' in taken ? taken.expenseId : ''
  const expense = () => getRecord(expenses, id) as Expense
  const text = async () => (await readReceipt(expense()))?.text()
  const swap = async () => {
    const { attachmentBytes } = expense()
    const places = [2, 1].map((page) => ({ page, turn: 0 }))
    const putBack = await arrangeReceiptPages(id, (await readReceipt(expense())) as Blob, places)
    expect(expense().attachmentBytes).not.toBe(attachmentBytes)
    return putBack
  }

  const putBack = await swap()
  expect((await text())?.trim()).toBe('%PDF room bar')
  const putBackLater = await swap()
  expect((await text())?.trim()).toBe('%PDF bar room')
  const { attachmentSha256 } = expense()
  // The hash is that of the second swap by now, so this only shows a message.
  await putBack() // Later steps go first.
  expect(expense()).toMatchObject({ attachmentSha256 })
  await putBackLater()
  expect((await text())?.trim()).toBe('%PDF room bar')
  // Works this time: the later undo brought back the very bytes whose hash the first one
  // remembers.
  await putBack()
  // Compared without trimming, since the original comes back without a tail.
  expect(await text()).toBe('%PDF bar room')

  const putBackOld = await swap()
  await attachReceipt(id, new File(['%PDF taxi'], 'taxi.pdf'))
  await putBackOld()
  expect(await text()).toBe('%PDF taxi')
})
