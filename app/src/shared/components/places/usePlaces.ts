/*
 * Reads one list of places of a project, locations or hotels, and offers the changes to it. They
 * all go through `write`, which gives updateProject a function that works on the project passed to
 * it and not on the list last rendered. `alsoChange` runs on the result, so what it changes lands
 * in the same update.
 */
import { useProjectAccess } from '@/core/collab'
import { updateProject, useProject } from '@/core/projects'
import type {
  ProductionHotel,
  ProductionHub,
  ShootLocation,
} from '@/data/records/project-sections/productionHub'
import { useTranslation } from '@/i18n'
import { undoLast } from '@/shared/hooks/projects/undoLast'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import type { Project } from '@/types'

type PlaceList = 'shootLocations' | 'hotels'
/**
 * Ties each list name to its record type, so asking for 'hotels' gives hotels and accepts only
 * their fields in `edit`.
 */
interface PlaceOf {
  shootLocations: ShootLocation
  hotels: ProductionHotel
}

/**
 * One shared array, because a new `[]` at each render would look like a change to whatever
 * compares by identity.
 */
const none: never[] = []

/** Changes something else of the project in the same step. */
export type AlsoChange = (project: Project) => Project

/** The places of a project, and what can be done with them. */
export function usePlaces<List extends PlaceList>(
  projectId: string,
  list: List,
  alsoChange: AlsoChange = (project) => project,
) {
  type Place = PlaceOf[List]
  const { t } = useTranslation()
  const { canEdit } = useProjectAccess(projectId)
  const places: readonly Place[] =
    (useProject(projectId)?.productionHub?.[list] as Place[] | undefined) ?? none

  const write = (
    change: (places: Place[]) => Place[],
    actionDescription: string,
    step: { historyKey?: string; gesture?: string } = {},
  ) =>
    updateProject(
      projectId,
      (project) => {
        // A project without a hub starts from an empty one here; otherwise the copy keeps the
        // hub's other fields.
        const hub: ProductionHub = { ...project.productionHub }
        return alsoChange({
          ...project,
          productionHub: { ...hub, [list]: change((hub[list] ?? []) as Place[]) },
        })
      },
      { actionDescription, ...step },
    )

  return {
    places,
    canEdit,
    /** Answers the id of the new place. */
    add: (): string => {
      // Made outside the change function, so the id answered is the one stored. The place starts
      // with nothing else.
      const id = generateId()
      write((all) => [...all, { id } as Place], t('places.added', 'Add place'))
      return id
    },
    // The history key joins the id with the names of the changed fields: a name gives
    // 'places:a:name', a point with its zone 'places:a:coordinates,timezone'.
    edit: (id: string, fields: Partial<Place>) =>
      write(
        (all) =>
          all.map((place): Place => {
            // Returns before the line that clears the flag, so the edited place keeps the
            // `isPrimary` it was just given.
            if (place.id === id) return { ...place, ...fields }
            // Only one place is the main one.
            return fields.isPrimary && place.isPrimary ? { ...place, isPrimary: false } : place
          }),
        t('places.edited', 'Edit place'),
        { historyKey: `places:${id}:${Object.keys(fields).join()}` },
      ),
    /** Changes a place after something that takes a while: others may have edited it meanwhile. */
    update: (id: string, change: (place: Place) => Place, gesture?: string) =>
      write(
        (all) => all.map((place) => (place.id === id ? change(place) : place)),
        t('places.edited', 'Edit place'),
        gesture ? { gesture } : {},
      ),
    remove: (id: string) => {
      // Only for the toast, which falls back to a general word if the place has no name or the id
      // is unknown.
      const name = places.find((place) => place.id === id)?.name
      write((all) => all.filter((place) => place.id !== id), t('places.removedStep', 'Remove place'))
      showToast({
        message: t('places.removed', '{name} removed', { name: name || t('places.place', 'Place') }),
        action: undoLast(t),
      })
    },
  }
}
