/*
 * Checks how the history judges cards, with records placed in the app state and the hook rendered
 * on its own. The first test runs with both orders of two sessions and compares the history with
 * the day's own card list; the second gives a drive a new name. Each test replaces the whole state
 * before it renders, because the hooks read from there.
 */
import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import type { DataProject } from '@/data/records/dataProjects'
import type { ShootingDay } from '@/data/records/shootingDays'
import { manyCopiedCards } from '../../../../test/copiedCards'
import { useDayCards } from '../cards/useDayCards'
import { useSessionHistory } from './useSessionHistory'

it.each([
  ['began later', 'copied-2026-01-01', 'other'],
  ['began first', 'other', 'copied-2026-01-01'],
])(
  'calls no card safe whose afternoon a computer that %s has copied to one drive',
  (_case, first, second) => {
    // Sessions and copies are taken out of the fixture to be rebuilt below; the rest goes into the
    // state as it is.
    const { transferSessions = [], offloads = [], ...copied } = manyCopiedCards(1, 1)
    // The later copy of the same card reaches one drive only, and has to count in whichever of the
    // two sessions it lies.
    const afternoon = { id: 'afternoon', createdAt: '2026-01-02', totalBytes: 5e11 }
    const destinationPaths = ['Shuttle/A001']
    replaceAppState({
      ...createEmptyState(),
      ...copied,
      transferSessions: transferSessions.flatMap((session) => [session, { ...session, id: 'other' }]),
      offloads: offloads.flatMap((copy) => [
        { ...copy, transferSessionId: first },
        { ...copy, ...afternoon, destinationPaths, transferSessionId: second },
      ]),
    })
    const { entries } = renderHook(useSessionHistory).result.current
    // The second session is a spread of the first and shares its day, so both entries are judged
    // by the copies of both.
    expect(entries.map(({ standing }) => standing)).toEqual(['bad', 'bad'])
    const [day] = copied.shootingDays ?? []
    const [project] = copied.dataProjects ?? []
    const { result } = renderHook(() => useDayCards(project as DataProject, day as ShootingDay))
    expect(result.current.map(({ standing }) => standing)).toEqual(['bad'])
  },
)

it('knows a drive by the name that it has got since, as the overview does', () => {
  const { dataProjects = [], offloads = [], ...copied } = manyCopiedCards(1, 1)
  const drives = dataProjects[0]?.drives.map((drive) =>
    drive.label === 'Archive' ? { ...drive, label: 'Vault' } : drive,
  )
  // The session records stay as they were: only the project's drive gets the new name, which the
  // path of the copy uses, too.
  replaceAppState({
    ...createEmptyState(),
    ...copied,
    dataProjects: dataProjects.map((project) => ({ ...project, drives: drives ?? [] })),
    offloads: offloads.map((copy) => ({ ...copy, destinationPaths: ['Shuttle/A001', 'Vault/A001'] })),
  })
  const { entries } = renderHook(useSessionHistory).result.current
  expect(entries.map(({ standing }) => standing)).toEqual(['safe'])
})
