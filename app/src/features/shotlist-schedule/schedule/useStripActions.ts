import { useMemo } from 'react'
import {
  addShots,
  deleteShots,
  findShot,
  getShots,
  moveShots,
  updateShot,
  updateShots,
} from '@/core/preproduction'
import { findSceneChanges, shotMinutes } from '@/data/preproduction/schedule'
import { useTranslation } from '@/i18n'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import { placeBefore } from '../shots/useShotActions'
import type { ScheduleDay, Strip } from './scheduleDays'

/** Where strips go: a day (null for none), and the strip that they come before there. */
export interface StripTarget {
  day: number | null
  before: Strip | null
}

export interface BlockValues {
  type: string
  name: string
  minutes: number
}

const blockFields = ({ type, name, minutes }: BlockValues) => ({
  padding_type: type,
  action_description: name,
  expected_duration_secs: Math.round(minutes * 60),
})

/** All that the schedule does; each is one step. Numbers of shots stay: slates and reports carry them. */
export function useStripActions(projectId: string, days: readonly ScheduleDay[]) {
  const { t } = useTranslation()
  return useMemo(() => {
    const move = (leaders: readonly string[], { day, before }: StripTarget) => {
      // What is shot together stays together.
      const ids = leaders.flatMap((id) => [
        id,
        ...days.flatMap(({ followers }) => followers.get(id)?.map((follower) => follower.id) ?? []),
      ])
      const there =
        days.find(({ number }) => number === day)?.strips.filter(({ id }) => !ids.includes(id)) ?? []
      const last = (
        before ? there[there.findIndex(({ id }) => id === before.id) - 1] : there.at(-1)
      )?.shots.at(-1)
      const description = t('preproduction.schedule.move', 'Move in the schedule')
      // An empty day, or none, leaves the order as it is.
      if (!there.length || !day) updateShots(ids, { shoot_day: day }, { description })
      else {
        moveShots(
          projectId,
          ids,
          {
            after: last?.id ?? placeBefore(projectId, before?.id ?? '', ids),
            shoot_day: day,
            keepNumbers: true,
          },
          { description },
        )
      }
    }
    return {
      move,
      /** Puts a strip on a day: with the rest of its scene where that is there, so that it is set up once, else at the end. */
      toDay({ scene, shots }: Strip, { number, strips }: ScheduleDay) {
        const place = scene ? strips.findLastIndex((other) => other.scene?.id === scene.id) : -1
        move(
          shots.map(({ id }) => id),
          { day: number, before: (place >= 0 && strips[place + 1]) || null },
        )
      },
      /** Moves a strip one place earlier or later on its day. */
      step(strip: Strip, day: ScheduleDay, direction: 1 | -1) {
        const place = day.strips.indexOf(strip)
        const target = day.strips[place + (direction > 0 ? 2 : -1)]
        if (direction < 0 ? !target : place === day.strips.length - 1) return
        move(
          strip.shots.map(({ id }) => id),
          { day: day.number, before: target ?? null },
        )
      },
      /** How long a scene takes, shared among its shots as before. Without a time it is estimated again. */
      setMinutes({ shots, shootingMins }: Strip, minutes: number | undefined) {
        let sum = 0
        let given = 0
        const seconds = new Map(
          shots.map((shot) => {
            if (minutes === undefined) return [shot.id, undefined]
            // Tenths of a minute, as the shot list shows them; what is rounded away goes to the next one.
            sum += shotMinutes(shot)
            const own = Math.round((sum / shootingMins) * minutes * 10) * 6 - given
            given += own
            return [shot.id, own]
          }),
        )
        updateShots([...seconds.keys()], ({ id }) => ({ expected_duration_secs: seconds.get(id) }), {
          description: t('preproduction.schedule.setMinutes', 'Change a duration'),
        })
      },
      addBlock(day: ScheduleDay, values: BlockValues, after?: Strip) {
        const [block] = addShots(
          [
            {
              project_id: projectId,
              is_padding_block: true,
              ...blockFields(values),
              shoot_day: day.number,
            },
          ],
          { after: (after ?? day.strips.at(-1))?.shots.at(-1)?.id ?? getShots(projectId).at(-1)?.id ?? null },
          { description: t('preproduction.block.add', 'Add block') },
        )
        return block?.id
      },
      editBlock: (id: string, values: BlockValues) =>
        updateShot(id, blockFields(values), { description: t('preproduction.block.edit', 'Edit block') }),
      removeBlock: (id: string) =>
        stepWithUndo(t('preproduction.block.deleted', 'Block deleted'), () => deleteShots([id])),
      /** A block of a quarter of an hour wherever a day goes on to another scene without one. */
      addSceneChanges: (day: ScheduleDay) =>
        stepWithUndo(t('preproduction.block.changesAdded', 'Scene changes added'), () => {
          for (const { afterIndex } of findSceneChanges(day.shots).toReversed()) {
            const before = day.shots[afterIndex]
            if (before && findShot(projectId, before.id)) {
              addShots(
                [
                  {
                    project_id: projectId,
                    is_padding_block: true,
                    padding_type: 'scene_change',
                    expected_duration_secs: 900,
                    shoot_day: day.number,
                  },
                ],
                { after: before.id },
              )
            }
          }
        }),
    }
  }, [projectId, days, t])
}

export type StripActions = ReturnType<typeof useStripActions>
