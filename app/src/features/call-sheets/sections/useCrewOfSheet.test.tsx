/*
 * Checks that adding a person through the hook gives the same id on two devices that start from
 * the same project, and another id to a second person of the same name.
 */
import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import type { Project } from '@/types'
import type { SectionProps } from './sectionProps'
import { useCrewOfSheet } from './useCrewOfSheet'

it.each([true, false])('adds one person on two devices, a guest: %s', (isOnlyToday) => {
  // Each call starts again from a project without crew, so two calls stand for two devices that
  // have not seen each other's edits.
  const idsOfDevice = () => {
    const project = { id: 'p', name: 'P', categories: [], temporaryGear: [] } as unknown as Project
    replaceAppState({ ...getAppState(), projects: [project] })
    const props = { project, sheet: { id: 'sheet' }, liveData: { crewFor: () => [] } } as unknown
    const { result } = renderHook(() => useCrewOfSheet(props as SectionProps, '2027-01-04'))
    for (const name of ['Nora Tiede', 'Nora Tiede']) result.current.addPerson({ name }, isOnlyToday)
    const [{ crew = [], temporaryCrew = [] } = {}] = getAppState().projects
    return [...crew, ...temporaryCrew].map(({ id }) => id)
  }
  const [one, another] = idsOfDevice()
  expect(idsOfDevice()[0]).toBe(one)
  expect(another).not.toBe(one) // Who adds her once more means another one.
})
