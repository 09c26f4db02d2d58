import { useMemo } from 'react'
import { useProject } from '@/core/projects'
import { catalogRows } from '@/data/devices'
import { classifyLightFixture, type FixtureClassification } from '@/data/lighting'
import { findOnGearList, type GearListHit, gearListIndexOf } from '@/data/projects'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { rankMatches } from '@/shared/utils/searchUtils'

export interface Fixture {
  id?: string
  name: string
  device: Record<string, unknown>
  symbol: FixtureClassification
  hit?: GearListHit
}

/** Lamps, or what goes in front of them; those on the gear list come first. */
export function useFixtures(
  projectId: string,
  category: 'lights' | 'modifiers',
  query: string,
): readonly Fixture[] {
  const { deviceCatalog } = useDeviceContext()
  const project = useProject(projectId)
  const { categories, temporaryGear } = project ?? {}
  const all = useMemo(
    () =>
      [...catalogRows(deviceCatalog ?? {}).values()]
        .filter((row) => row.category === category)
        .map(({ id, key: name, row }): Fixture => {
          const device = { ...row, name }
          return {
            id,
            name,
            device,
            symbol: classifyLightFixture(
              category === 'lights' ? { baseLight: device } : { modifier: device },
            ),
          }
        })
        .sort((first, second) => first.name.localeCompare(second.name)),
    [deviceCatalog, category],
  )
  return useMemo(() => {
    const index = gearListIndexOf({ categories: categories ?? [], temporaryGear: temporaryGear ?? [] })
    const listed = (query.trim() ? rankMatches(all, query, ({ name }) => [name]) : all).map((fixture) => {
      const hit = findOnGearList(index, { deviceId: fixture.id, name: fixture.name })
      return hit ? { ...fixture, hit } : fixture
    })
    return [...listed.filter(({ hit }) => hit), ...listed.filter(({ hit }) => !hit)]
  }, [all, query, categories, temporaryGear])
}
