import { useMemo } from 'react'
import { type CastRoster, summarizeCast } from '@/data/preproduction/cast'
import { listShootingDays } from '@/data/projects'
import type { Character } from '@/data/records/characters'
import type { Project } from '@/types'

/** Who of the cast can work on the shooting days; the same object until cast or days change. */
export function useCastAvailability(
  characters: readonly Character[],
  project: Project | undefined,
): CastRoster {
  const days = listShootingDays(project).join()
  return useMemo(() => summarizeCast(characters, days ? days.split(',') : []), [characters, days])
}
