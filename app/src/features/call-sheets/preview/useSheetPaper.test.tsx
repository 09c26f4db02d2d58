/*
 * Checks how the paper of a sheet counts sketches that can't be rendered. The hook runs with real
 * live data and a bare device context.
 */
import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import type { Project } from '@/types'
import { useLiveSheetData } from '../useLiveSheetData'
import { useSheetPaper } from './useSheetPaper'

it('counts the map of a place that this device lacks, once for all days there', async () => {
  // Nothing stores this image in the test, so rendering it fails.
  const sketch = { image: '{OPFS}:images/elsewhere.webp', annotations: [] }
  const project = {
    id: 'p',
    name: 'P',
    categories: [],
    temporaryGear: [],
    productionHub: { shootLocations: [{ id: 'quay', name: 'Quay', isPrimary: true, sketch }] },
    shootSchedule: {
      prepPeriods: [],
      shootingPeriods: [{ id: 'a', start: '2027-01-04', end: '2027-01-05' }],
      returnDays: [],
    },
  } as unknown as Project
  // The project also goes into the app state, for hooks that read it there instead of from their
  // argument.
  replaceAppState({ ...getAppState(), projects: [project] })
  const { result } = renderHook(() => useSheetPaper(project, useLiveSheetData(project)), {
    wrapper: ({ children }) => (
      <appContexts.devices value={{ deviceCatalog: null, stockDeviceLibrary: [] } as unknown as DevicesSlice}>
        {children}
      </appContexts.devices>
    ),
  })
  const selectedDates = ['2027-01-04', '2027-01-05']
  const paper = await result.current({ id: 's', isMultiDay: true, selectedDates })
  // Both days are at the quay and share one sketch object, so two failures count as one missing
  // map.
  expect([paper.days.length, paper.missing]).toEqual([2, 1])
})
