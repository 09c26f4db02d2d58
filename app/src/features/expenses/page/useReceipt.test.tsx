/*
 * Checks that useReceipt first shows an incomplete receipt and replaces it once the whole file is
 * there.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { keepReceipt } from '@/data/receipts/services/receiptFiles'
import type { Expense } from '@/data/records/expenses'
import { writePrivateFile } from '@/shared/services/privateFiles'
import { inMemoryStorage } from '../../../../test/privateFileSystem'
import { useReceipt } from './useReceipt'

it('shows a receipt that another device was still sending', async () => {
  // Faked time lets the test jump over the first pause of 4 seconds, while shouldAdvanceTime keeps
  // the clock running for the waits.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  vi.stubGlobal('navigator', { language: 'en', storage: inMemoryStorage() })
  const before = '<rsm:CrossIndustryInvoice>'
  const now = `${before}new`
  const kept = await keepReceipt(new Blob([before]), 'hotel')
  // The record states the length of the new content, 3 more than what is stored, so the first read
  // doesn't count as whole.
  const expense = { id: 'hotel', ...kept, attachmentBytes: now.length } as Expense
  const { result } = renderHook(() => useReceipt(expense))
  const text = async () => ('file' in result.current ? result.current.file.text() : null)
  await vi.waitFor(async () => expect(await text()).toBe(before))

  // The address stays the same, so the effect doesn't run again and only the timer can find the
  // new content.
  await writePrivateFile(kept.attachmentUrl?.replace('{OPFS}:', '') ?? '', new Blob([now]))
  await act(() => vi.advanceTimersByTimeAsync(4000))
  await vi.waitFor(async () => expect(await text()).toBe(now))
})
