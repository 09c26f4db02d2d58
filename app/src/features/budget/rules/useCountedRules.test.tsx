import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { useProject } from '@/core/projects'
import { addRecord, getRecord } from '@/core/records'
import { projects } from '@/data/records/projects'
import { defaultRateRules, readRateRules } from '@/data/time-tracking'
import { setBudget, setRateRules } from '../budgetEdits'
import { useCountedRules } from './useCountedRules'

it('has one price for a kilometer in the rate rules and the line Vehicles, whichever was edited last', () => {
  const project = addRecord(projects, { id: 'p', name: '', categories: [], temporaryGear: [] })
  const { result } = renderHook(() => readRateRules(useCountedRules(useProject('p') ?? project)).mileageRate)
  const saveRules = (mileageRate: number) => setRateRules('p', { ...defaultRateRules, mileageRate })
  act(() => saveRules(0.42))
  expect(result.current).toBe(0.42)
  act(() => setBudget('p', { transportCalc: { mode: 'km', ratePerKm: 0.5 } }))
  expect(result.current).toBe(0.5)
  act(() => saveRules(0.35))
  expect(getRecord(projects, 'p')?.budget?.transportCalc).toEqual({ mode: 'km', ratePerKm: 0.35 })
})
