import { act, render, screen } from '@testing-library/react'
import { Suspense } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { updateRecord, useLoaded, useRecord } from '@/core/records'
import { installPersistence, replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { type RecordKind, recordList } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { ErrorBoundary } from './ErrorBoundary'
import { lazyPart } from './lazyPart'

interface Bill {
  id: string
  amount: number
}

const bills = recordList<Bill>('bills', { isLong: true })

const Sum = () => `sum ${useLoaded(bills).reduce((sum, { amount }) => sum + amount, 0)}`
const First = () => `first ${useRecord(bills, 'a')?.amount}`

function open(readLongList: () => Promise<{ id: string }[]>) {
  ;(recordKinds as Map<string, RecordKind>).set(bills.key, bills)
  installPersistence({ scheduleAutosave() {}, readLongList })
  replaceAppState(createEmptyState())
}

afterEach(() => {
  ;(recordKinds as Map<string, RecordKind>).delete(bills.key)
  installPersistence(null)
  replaceAppState(createEmptyState())
})

/** What suspends can only be awaited. */
const show = (part: React.ReactNode) =>
  act(async () => {
    render(
      <ErrorBoundary fallback="failed">
        <Suspense fallback="loading">{part}</Suspense>
      </ErrorBoundary>,
    )
  })

test('whoever reads a long list appears once it is there, and follows it from then on', async () => {
  let answer = (_: { id: string }[]) => {}
  const read = vi.fn(() => new Promise<{ id: string }[]>((resolve) => (answer = resolve)))
  open(read)
  const Page = lazyPart('Page', { needs: [bills], load: async () => ({ default: () => 'page' }) })
  for (const part of [<Page key="page" />, <Sum key="sum" />, <First key="first" />]) await show(part)
  expect(screen.getAllByText('loading')).toHaveLength(3)
  const stored: Bill[] = [
    { id: 'a', amount: 5 },
    { id: 'b', amount: 1 },
  ]
  await act(async () => answer(stored))
  expect(document.body).toHaveTextContent('pagesum 6first 5')
  act(() => void updateRecord(bills, 'a', { amount: 7 }))
  expect(document.body).toHaveTextContent('pagesum 8first 7')
  expect(read).toHaveBeenCalledOnce()
})

test('a list that cannot be read is shown as failed, and asked for anew by whoever comes later', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const read = vi
    .fn()
    .mockRejectedValueOnce(new Error('lost'))
    .mockResolvedValue([{ id: 'a', amount: 5 }])
  open(read)
  await show(<Sum />)
  expect(document.body).toHaveTextContent('failed')
  vi.runAllTimers()
  vi.useRealTimers()
  await show(<Sum />)
  expect(document.body).toHaveTextContent('failedsum 5')
})
