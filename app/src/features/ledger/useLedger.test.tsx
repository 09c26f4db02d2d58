import { renderHook, waitFor } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { beforeEach, expect, it } from 'vitest'
import { postEntry } from '@/core/ledger'
import { loadRecords } from '@/core/records'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { getLists } from '@/data/records'
import { toIsoDay } from '@/shared/utils/dates'
import { useLedger } from './useLedger'

beforeEach(async () => {
  replaceAppState(createEmptyState())
  await Promise.all(getLists().map((kind) => loadRecords(kind)))
})

it.each([
  ['wages, which say nothing of it', '6000', false],
  ['what there was, against own capital', '2900', true],
])('knows what a company had at the beginning after an entry by hand: %s', async (_, account, isBegun) => {
  const { result } = renderHook(useLedger, { wrapper: MemoryRouter })
  const { companyId } = result.current
  const legs = [
    { accountNumber: account, side: 'haben', amount: 50 },
    { accountNumber: '1800', side: 'soll', amount: 50 },
  ]
  postEntry({ date: toIsoDay(), legs }, companyId)
  await waitFor(() => expect(result.current.beginning).toBeDefined())
  expect(result.current.isBegun).toBe(isBegun)
})
