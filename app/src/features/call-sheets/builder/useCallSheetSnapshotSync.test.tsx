import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { CallSheet, CallSheetSnapshot } from '@/data/records/project-sections/callSheets'
import type { Project } from '@/types'
import { useCallSheetSnapshotSync } from './useCallSheetSnapshotSync'

it('brings the number of a role that the schedule needs only after the sheet was begun', () => {
  const planned = (...ids: string[]) =>
    ({ crew: [], locations: [], cast: ids.map((id) => ({ id, name: id })) }) as unknown as CallSheetSnapshot
  const cast = ['ebba', 'piet', 'hauke'].map((id, index) => ({ id, number: `${index + 1}` }))
  const last: CallSheet = { id: 'last', date: '2027-01-04', cast }
  // Somebody has emptied the number of Piet, who was needed from the beginning.
  let sheet: CallSheet = {
    id: 'next',
    isMultiDay: true,
    selectedDates: ['2027-01-05', '2027-01-06'],
    snapshot: planned('piet'),
    daySnapshots: { '2027-01-06': planned('piet') },
  }
  const { result } = renderHook(() =>
    useCallSheetSnapshotSync({
      project: { callSheets: [last, sheet] } as Project,
      sheet,
      editSheet: (change) => {
        sheet = change(sheet)
      },
      snapshotFor: () => planned('piet', 'ebba'),
    }),
  )
  act(() => result.current.handleSyncFromProject())
  expect(sheet.cast).toEqual([{ id: 'ebba', number: '1' }])
})
