import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { contracts } from '@/data/records/contracts'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { endInitialLoads, expectSync } from '@/data/sync/listeners/initialLoads'
import { updatePublicStatus } from '@/data/sync/syncEngine'
import { createProject } from '../projects'
import { addRecord, updateRecord } from '../records'
import { addContract, useContractQuestions } from '.'

vi.mock('@/data/auth', async (load) => ({ ...(await load<object>()), getCurrentUid: () => 'ivo' }))

it('asks whether a contract pays earlier days once all records are here', () => {
  expectSync('ivo')
  const { id: linkedProjectId } = createProject({ name: 'Hafenlicht' })
  const sheet = addRecord(timesheetProjects, { linkedProjectId, rate: { amount: 600 } })
  const times = { callTime: '08:00', wrapTime: '18:00' }
  addRecord(timeEntries, { timesheetProjectId: sheet.id, date: '2026-12-07', ...times })
  const contract = addContract(linkedProjectId, { language: 'de', tariffId: '__none__' })
  updateRecord(contracts, contract?.id ?? '', { status: 'fully_signed', contractorUid: 'ivo' })
  const { result } = renderHook(() => useContractQuestions(sheet).question)
  expect(result.current).toBeNull()
  act(() => {
    endInitialLoads('ivo', true)
    updatePublicStatus()
  })
  expect(result.current?.days).toBe(1)
})
