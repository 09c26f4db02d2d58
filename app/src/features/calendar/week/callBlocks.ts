import { dayNumber, readTime } from '@common/wallTime'
import { type CalendarEntry, isOnDay, type OwnEntry } from '@/data/calendar'
import { callTimeOn, datesOf, effectiveSchedule, mainSheetOf, placeOfDay } from '@/data/call-sheets'
import type { Project } from '@/types'

/** A shooting day from its call to its wrap, as its call sheet says. */
export interface CallBlock extends OwnEntry {
  /** Of the call sheet. */
  address: string
  wrap: string
}

const withoutWrap = 60

export const isCall = (entry: OwnEntry): entry is CallBlock => 'address' in entry

/** The calls of one week, for the shoots that the calendar shows. */
export function callBlocks(
  entries: readonly CalendarEntry[],
  projects: readonly Project[],
  first: number,
): CallBlock[] {
  const shoots = entries.filter(({ source, type }) => source === 'schedule' && type === 'shooting')
  return projects.flatMap((project) =>
    (project.callSheets ?? []).flatMap((sheet) => {
      return datesOf(sheet).flatMap((date): CallBlock[] => {
        const day = dayNumber(date)
        if (!(day >= first && day < first + 7)) return []
        const { crewCall, wrap } = effectiveSchedule(sheet, date)
        const startTime = readTime(
          mainSheetOf(project, date) === sheet ? callTimeOn(project, date) : crewCall,
        )
        if (startTime === null) return []
        const shoot = shoots.find((entry) => entry.projectId === project.id && isOnDay(entry, day))
        if (!shoot) return []
        const end = readTime(wrap, { nextDay: true }) ?? startTime + withoutWrap
        return [
          {
            source: 'event',
            type: 'event',
            id: `call/${sheet.id}/${date}`,
            recordId: sheet.id,
            projectId: project.id,
            name: project.name,
            color: shoot.color,
            first: day,
            last: day,
            startTime,
            // What ends after midnight reaches the end of its day.
            endTime: end < startTime ? 1440 : Math.min(end, 1440),
            location: placeOfDay(project, date)?.name,
            address: `/project/${project.id}?tab=call-sheets&sheet=${encodeURIComponent(sheet.id)}`,
            wrap,
          },
        ]
      })
    }),
  )
}
