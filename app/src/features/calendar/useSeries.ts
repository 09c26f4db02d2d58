import { useEffect, useMemo, useState } from 'react'
import { loadSeries, type OwnEntry } from '@/data/calendar'
import type { CalendarEvent } from '@/data/records/calendarEvents'
import { reportError } from '@/shared/services/logger'
import { monthFrom } from '@/shared/utils/calendarDays'

const none: readonly OwnEntry[] = []

type Expand = Awaited<ReturnType<typeof loadSeries>>['entriesOfSeries']

/** Series as single events, around the days in view only: some never end. */
export function useSeries(events: readonly CalendarEvent[], day: number): readonly OwnEntry[] {
  const [expand, setExpand] = useState<{ series: Expand }>()
  const series = useMemo(() => events.filter(({ isRecurring, deleted }) => isRecurring && !deleted), [events])
  const isNeeded = series.length > 0 && !expand
  useEffect(() => {
    if (!isNeeded) return
    loadSeries()
      .then(({ entriesOfSeries }) => setExpand({ series: entriesOfSeries }))
      .catch((error: unknown) => reportError({ message: 'Series are not shown', error, source: 'useSeries' }))
  }, [isNeeded])

  const first = monthFrom(day) - 7
  const last = monthFrom(day, 3)
  return useMemo(() => {
    // The same list for each month, so that nothing else of the calendar is read again for another one.
    if (!series.length || !expand) return none
    return series.flatMap((event) => expand.series(event, first, last))
  }, [series, expand, first, last])
}
