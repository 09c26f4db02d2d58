import { useEffect, useEffectEvent } from 'react'
import { getRecord } from '@/core/records'
import { entryOfEvent } from '@/data/calendar'
import { calendarEvents } from '@/data/records/calendarEvents'
import { projects } from '@/data/records/projects'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { draftOf, type EventDraft } from './eventDraft'

function draftOfEvent(id: string): EventDraft | null {
  const event = getRecord(calendarEvents, id)
  const entry = event && entryOfEvent(event, getRecord(projects, event.projectId ?? ''))
  if (!entry) return null
  // As the calendar names the first one of a series.
  return draftOf(event.isRecurring ? { ...entry, id: `${entry.id}/${event.start}`, isRepeated: true } : entry)
}

/** Opens the event that a link names, such as a result of the search. */
export function useWantedEvent(open: (draft: EventDraft) => void): void {
  const [wanted, setWanted] = useSearchParamsState('event')
  const openWanted = useEffectEvent(() => {
    const draft = draftOfEvent(wanted)
    setWanted('')
    if (draft) open(draft)
  })
  useEffect(() => {
    if (wanted) openWanted()
  }, [wanted])
}
