import { dayNumber, toDay } from '@common/wallTime'
import { summaryOf } from '@/data/projects'
import type { Translate } from '@/i18n'
import type { Project } from '@/types'
import type { ProposedLine } from './aiChecklist'

/** Tasks that follow from who comes and when, each due on the day before. What has begun needs none. */
export function planningLines(project: Project, today: string, t: Translate): ProposedLine[] {
  const { shootingDays, firstDay } = summaryOf(project)
  const line = (label: string, dueDate?: string, notes = ''): ProposedLine => ({
    label,
    notes,
    category: 'planning',
    ...(dueDate && { dueDate }),
  })
  const dayBefore = (day: number) => toDay(day - 1)
  const isAhead = !firstDay || firstDay > dayNumber(today)
  const crew = isAhead ? [...(project.crew ?? []), ...(project.temporaryCrew ?? [])] : []
  const starts = (project.shootSchedule?.shootingPeriods ?? []).flatMap(({ start, end }) => {
    // The project may leave out the weekend on which a period begins.
    const first = shootingDays.find((day) => day >= start && day <= (end || start))
    return first && first > today ? [first] : []
  })
  return [
    ...crew.flatMap(({ name, role, ownLabour }) =>
      name && !ownLabour
        ? [
            line(
              t('checklists.plan.crew', 'Ask {name} whether they can come', { name }),
              firstDay ? dayBefore(firstDay) : undefined,
              role,
            ),
          ]
        : [],
    ),
    ...[...new Set(starts)].flatMap((start) => {
      const day = shootingDays.indexOf(start) + 1
      const due = dayBefore(dayNumber(start))
      return [
        line(t('checklists.plan.transport', 'Arrange the transport for shoot day {day}', { day }), due),
        line(t('checklists.plan.access', 'Clear access to the location of shoot day {day}', { day }), due),
      ]
    }),
  ]
}
