import { readTime, toDay } from '@common/wallTime'
import { type CalendarEntry, type GearEntry, isOnDay, type OwnEntry } from '@/data/calendar'
import { callTimeOn, datesOf, effectiveSchedule, placeOfDay } from '@/data/call-sheets'
import type { Project } from '@/types'

/** A shooting day from its call to its wrap. */
export interface CallBlock extends OwnEntry {
  /** Where the call sheet is edited, or the schedule where a day has no sheet. */
  address: string
  wrap: string
}

const withoutWrap = 60

export const isCall = (entry: OwnEntry | GearEntry): entry is CallBlock => 'address' in entry

/** The calls of one week, for the shoots that the calendar shows: of each call sheet, or as the day is planned. */
export function callBlocks(
  entries: readonly CalendarEntry[],
  projects: readonly Project[],
  first: number,
): CallBlock[] {
  const shoots = entries.filter(({ source, type }) => source === 'schedule' && type === 'shooting')
  const week = Array.from({ length: 7 }, (_, index) => first + index)
  return projects.flatMap((project) =>
    week.flatMap((day): CallBlock[] => {
      const shoot = shoots.find((entry) => entry.projectId === project.id && isOnDay(entry, day))
      if (!shoot) return []
      const date = toDay(day)
      const sheets = (project.callSheets ?? []).filter((sheet) => datesOf(sheet).includes(date))
      return (sheets.length ? sheets : [undefined]).flatMap((sheet): CallBlock[] => {
        const { crewCall = '', wrap = '' } = sheet ? effectiveSchedule(sheet, date) : {}
        const startTime = readTime(sheet === sheets[0] ? callTimeOn(project, date) : crewCall)
        if (startTime === null) return []
        const end = readTime(wrap, { nextDay: true }) ?? startTime + withoutWrap
        const tab = sheet
          ? `call-sheets&sheet=${encodeURIComponent(sheet.id)}`
          : 'preproduction&view=schedule'
        return [
          {
            source: 'event',
            type: 'event',
            id: `call/${sheet?.id ?? project.id}/${date}`,
            recordId: sheet?.id ?? project.id,
            projectId: project.id,
            name: project.name,
            color: shoot.color,
            first: day,
            last: day,
            startTime,
            // What ends after midnight reaches the end of its day.
            endTime: end < startTime ? 1440 : Math.min(end, 1440),
            location: placeOfDay(project, date)?.name,
            address: `/project/${project.id}?tab=${tab}`,
            wrap,
          },
        ]
      })
    }),
  )
}
