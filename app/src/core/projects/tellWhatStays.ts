import { toDay } from '@common/wallTime'
import { bookedDays, comingItems, type MovedDays, movedShootingDays } from '@/data/projects'
import { projects } from '@/data/records/projects'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import type { Project } from '@/types'
import { subscribeToChanges } from '../records'

type Moved = Pick<MovedDays, 'before' | 'after' | 'numberOf'>

/**
 * Names the gear and the people who come for single days that have another date now. Houses and people have agreed to
 * theirs, so these stay until somebody has asked them.
 */
function findStaying(
  { temporaryGear, temporaryCrew = [] }: Project,
  { before, after, numberOf }: Moved,
): string[] {
  const hasMoved = (day: number) => {
    const number = before.indexOf(toDay(day)) + 1
    return number > 0 && after[numberOf(number) - 1] !== toDay(day)
  }
  const names = [
    ...temporaryGear
      .filter((card) => comingItems([card]).length > 0 && bookedDays(card).some(hasMoved))
      .map(({ packageCardLabel, name }) => packageCardLabel || name),
    ...temporaryCrew
      .filter((person) => bookedDays(person).some(hasMoved))
      .map(({ name, role }) => name || role),
  ]
  return [...new Set(names)].flatMap((name) => name || [])
}

function tell(before: Project, after: Project) {
  const moved = movedShootingDays(before, after)
  const names = moved?.isRenumbered ? findStaying(after, moved) : []
  if (!names.length) return
  showToast({
    type: 'warning',
    topic: 'stays',
    duration: 15_000,
    message: translate(
      'project.shootSchedule.stays',
      'The shoot has moved, but these keep their days: {names}',
      { names: names.join(', ') },
    ),
  })
}

/** Whoever moves a shoot hears what doesn't move along. An undo brings all back to where it was. */
export const tellWhatStays = () =>
  subscribeToChanges((changes, { received, isAutomatic }) => {
    if (received || isAutomatic) return
    for (const { key, before, after } of changes) {
      if (key === projects.key && before && after) tell(before as Project, after as Project)
    }
  })
