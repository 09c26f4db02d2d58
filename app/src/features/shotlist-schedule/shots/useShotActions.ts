import { useMemo } from 'react'
import {
  addShots,
  addSubshot,
  deleteShots,
  getShots,
  moveShots,
  renumberAllShots,
  type ShotFields,
  updateShots,
} from '@/core/preproduction'
import { updateProject } from '@/core/projects'
import { inOneStep } from '@/core/records'
import { type NumberFormat, parentIdOf } from '@/data/preproduction'
import type { Shot } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'

/** Where dragged shots go: behind a shot of the project, and into which scene. */
export interface ShotTarget {
  after: string | null
  sceneId: string | null
}

/** What a copy takes along: everything but its place, its number and what happened on set. */
export function copyOf(shot: Shot): ShotFields {
  const { id, sort_index, shot_number, shoot_day, _day, ...rest } = shot
  const { shot_status, completed_at, created_at, updated_at, ...fields } = rest
  return { ...fields, is_subshot: false, parent_shot_id: null, linked_to_shot_id: null }
}

/** The main shots of a project without some: their order says what stands before a certain one. */
const mainShots = (projectId: string, without: readonly string[] = []) =>
  getShots(projectId).filter((shot) => !parentIdOf(shot) && !without.includes(shot.id))

/** The place right before a shot. */
export function placeBefore(projectId: string, shotId: string, moved: readonly string[]): string | null {
  const all = mainShots(projectId, moved)
  return all[all.findIndex(({ id }) => id === shotId) - 1]?.id ?? null
}

/** All that the shot list does; each is one step, and says what it did where that is not plain to see. */
export function useShotActions(projectId: string) {
  const { t, tPlural } = useTranslation()
  return useMemo(() => {
    const many = (count: number) =>
      tPlural('preproduction.shots.count', count, { one: '{count} shot', other: '{count} shots' })
    return {
      remove: (ids: readonly string[]) =>
        stepWithUndo(t('preproduction.shots.deleted', '{shots} deleted', { shots: many(ids.length) }), () =>
          deleteShots(ids),
        ),
      move: (ids: readonly string[], { after, sceneId }: ShotTarget) => {
        const isElsewhere = getShots(projectId).some(
          (shot) => ids.includes(shot.id) && (shot.scene_id ?? null) !== sceneId,
        )
        moveShots(
          projectId,
          ids,
          { after, ...(isElsewhere && { scene_id: sceneId, scene_number: '' }) },
          { description: t('preproduction.shots.move', 'Move shots') },
        )
      },
      duplicate: (ids: readonly string[]) => {
        const chosen = getShots(projectId).filter(({ id }) => ids.includes(id))
        return addShots(
          chosen.map(copyOf),
          { after: chosen.at(-1)?.id ?? null },
          { description: t('preproduction.shots.duplicate', 'Duplicate') },
        ).map(({ id }) => id)
      },
      insert: (fields: readonly ShotFields[], after: string | null) =>
        addShots(fields, { after }, { description: t('preproduction.shots.insert', 'Insert shots') }).map(
          ({ id }) => id,
        ),
      /** The first one leads; what went along with the others goes along with it too. */
      shootTogether: ([first = '', ...rest]: readonly string[]) =>
        inOneStep(
          () => {
            const followers = getShots(projectId).filter(
              ({ id, linked_to_shot_id }) => rest.includes(id) || rest.includes(linked_to_shot_id ?? ''),
            )
            updateShots([first], { linked_to_shot_id: null })
            updateShots(
              followers.flatMap(({ id }) => (id === first ? [] : [id])),
              { linked_to_shot_id: first },
            )
          },
          { description: t('preproduction.shots.together', 'Shoot together') },
        ),
      addSubshot: (id: string) =>
        addSubshot(id, { description: t('preproduction.shots.addSub', 'Add sub-shot') })?.id,
      renumber: (shotNumberFormat: NumberFormat) =>
        stepWithUndo(t('preproduction.shots.renumbered', 'Shots numbered anew'), () => {
          updateProject(projectId, (project) => ({
            ...project,
            settings: { ...project.settings, shotNumberFormat },
          }))
          renumberAllShots(projectId)
        }),
    }
  }, [projectId, t, tPlural])
}

export type ShotActions = ReturnType<typeof useShotActions>
