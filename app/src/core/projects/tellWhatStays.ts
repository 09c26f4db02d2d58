import { toDay } from '@common/wallTime'
import { bookedDays, comingItems, type MovedDays } from '@/data/projects'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import type { Project } from '@/types'

type Moved = Pick<MovedDays, 'before' | 'after' | 'numberOf'>

/**
 * Names the gear and the people who come for single days that have another date now. Houses and people have agreed to
 * theirs, so these stay until somebody has asked them.
 */
export function findStaying(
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

export function tellWhatStays(project: Project, moved: Moved): void {
  const names = findStaying(project, moved)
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
