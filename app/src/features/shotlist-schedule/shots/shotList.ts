import { createContext, useContext, useMemo } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useCharacters } from '@/core/preproduction'
import { useProject } from '@/core/projects'
import { type ShotCamera, type ShotLens, shotCameras, shotLenses } from '@/data/preproduction'
import { type GearListIndex, gearListIndexOf, isBookedOn, listShootingDays } from '@/data/projects'
import type { ShotColumn } from '@/data/records/project-sections/shotList'
import type { Category, Project } from '@/types'

/** Columns that a project can leave out. */
export const builtInColumns = ['frame', 'camera', 'cast', 'time', 'status'] as const
export type BuiltInColumn = (typeof builtInColumns)[number]

/** What rows need of their project. They render again only when this changes, or their own shot. */
export interface ShotListValue {
  projectId: string
  /** Viewers of a shared project only read. */
  canEdit: boolean
  cameras: ReadonlyMap<string, ShotCamera>
  lenses: ReadonlyMap<string, ShotLens>
  /** What is on the gear list on a shooting day: some gear is there on others only. Without a day, all of it. */
  gearOn: (day: number | null | undefined) => GearListIndex
  /** Names of the characters by id. */
  cast: ReadonlyMap<string, string>
  columns: readonly ShotColumn[]
  shown: ReadonlySet<BuiltInColumn>
}

export const ShotListContext = createContext<ShotListValue | null>(null)

export function useShotList(): ShotListValue {
  const value = useContext(ShotListContext)
  if (!value) throw new Error('Shots are shown outside their list')
  return value
}

const noColumns: readonly ShotColumn[] = []
const emptyProject: Pick<Project, 'categories' | 'temporaryGear'> = { categories: [], temporaryGear: [] }
const usuallyHidden: readonly string[] = ['cast']

export const hiddenColumnsOf = (project: Pick<Project, 'shotList'> | undefined): readonly string[] =>
  project?.shotList?.hidden ?? usuallyHidden

export function useShotListValue(projectId: string): ShotListValue {
  const project = useProject(projectId)
  const characters = useCharacters(projectId)
  const { canEdit } = useProjectAccess(projectId)
  const { settings, projectRequirements, shotList } = project ?? {}
  const cameras = useMemo(() => shotCameras({ settings }), [settings])
  const lenses = useMemo(() => shotLenses({ projectRequirements }), [projectRequirements])
  const categories = project?.categories
  const temporaryGear = project?.temporaryGear
  // A text stays equal while other parts of the project change.
  const shootingDays = listShootingDays(project).join(' ')
  const gearOn = useMemo(() => {
    const all = { ...emptyProject, ...(categories && temporaryGear && { categories, temporaryGear }) }
    const dates = shootingDays.split(' ')
    const byDate = new Map<string | undefined, GearListIndex>()
    return (day: number | null | undefined) => {
      const date = day ? dates[day - 1] : undefined
      const isThere = (category: Category) => !date || isBookedOn(category, date)
      const index =
        byDate.get(date) ??
        gearListIndexOf({ categories: all.categories, temporaryGear: all.temporaryGear.filter(isThere) })
      byDate.set(date, index)
      return index
    }
  }, [categories, temporaryGear, shootingDays])
  const cast = useMemo(() => new Map(characters.map(({ id, name }) => [id, name])), [characters])
  return useMemo(() => {
    const hidden = hiddenColumnsOf({ shotList })
    return {
      projectId,
      canEdit,
      cameras,
      lenses,
      gearOn,
      cast,
      columns: shotList?.columns ?? noColumns,
      shown: new Set(builtInColumns.filter((column) => !hidden.includes(column))),
    }
  }, [projectId, canEdit, cameras, lenses, gearOn, cast, shotList])
}
