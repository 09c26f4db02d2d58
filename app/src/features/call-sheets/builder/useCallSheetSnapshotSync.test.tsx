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

it('keeps every time as far from the call when a night becomes a day, and leaves them to a sheet that has its own call', () => {
  const at = (callTime: string) => ({ crew: [], locations: [], callTime }) as unknown as CallSheetSnapshot
  const night: CallSheet = {
    id: 'night',
    date: '2027-01-25',
    schedule: {
      crewCall: '16:00',
      lunch: '20:30',
      wrap: '02:00',
      departmentCallTimes: [{ id: 'light', label: 'Light', callTime: '15:00' }],
    },
    cast: [{ id: 'hanne', makeUpTime: '15:30', notes: '16:00' }],
    overrides: { crew: { tilda: { callTime: '15:45' } } },
    snapshot: at('16:00'),
  }
  const taken = (from: CallSheet) => {
    let sheet = from
    const { result } = renderHook(() =>
      useCallSheetSnapshotSync({
        project: { callSheets: [sheet] } as Project,
        sheet,
        editSheet: (change) => {
          sheet = change(sheet)
        },
        snapshotFor: () => at('07:30'),
      }),
    )
    act(() => result.current.handleSyncFromProject())
    const { schedule, cast, overrides } = sheet
    return [schedule?.lunch, schedule?.wrap, schedule?.departmentCallTimes?.[0]?.callTime, cast, overrides]
  }
  expect(taken(night)).toEqual([
    '12:00',
    '17:30',
    '06:30',
    [{ id: 'hanne', makeUpTime: '07:00', notes: '16:00' }],
    { crew: { tilda: { callTime: '07:15' } } },
  ])
  const late = { ...night, overrides: { callTime: '18:00' } }
  expect(taken(late).slice(0, 3)).toEqual(['20:30', '02:00', '15:00'])
})
