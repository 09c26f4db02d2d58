import { groupBy } from '@common/groupBy'
import { dayNumber, toDay } from '@common/wallTime'
import { useMemo, useState } from 'react'
import { askCollab } from '@/core/collab/askCollab'
import { useAddressBook } from '@/core/contacts'
import { useQuery } from '@/core/query'
import { useRecords } from '@/core/records'
import { shownRole } from '@/data/contacts'
import {
  buildDerivedBookings,
  type CrewUnavailability,
  type DayCell,
  mergeAvailabilityLayers,
  resolveCrewRoster,
} from '@/data/crew-availability'
import { fetchCrewAvailability } from '@/data/crew-availability/services/connections'
import type { Contact } from '@/data/records/contacts'
import { crewAvailabilityNotes } from '@/data/records/crewAvailabilityNotes'
import { projects } from '@/data/records/projects'
import { weekOf } from '@/shared/utils/calendarDays'
import { toIsoDay } from '@/shared/utils/dates'
import type { Connections } from './useConnections'

export interface BoardRow {
  contactId: string
  contact: Contact | undefined
  name: string
  role: string
  linkedUserId: string | undefined
  days: DayCell[]
}

const windowLength = 28
const none: readonly CrewUnavailability[] = []

/** Who is free in the coming weeks: from the user's projects, their notes, and what connections tell. */
export function useCrewAvailability({ uid, connections }: Connections) {
  const contacts = useAddressBook()
  const allProjects = useRecords(projects)
  const notes = useRecords(crewAvailabilityNotes)
  const thisWeek = weekOf(dayNumber(toIsoDay()))
  const [firstDay, setFirstDay] = useState(thisWeek)
  const { data: published = none, refetch } = useQuery({
    queryKey: ['crew-availability', uid],
    queryFn: () => askCollab(fetchCrewAvailability),
    enabled: !!uid,
  })
  const days = useMemo(
    () => Array.from({ length: windowLength }, (_, index) => toDay(firstDay + index)),
    [firstDay],
  )
  const bookings = useMemo(() => buildDerivedBookings(allProjects, contacts), [allProjects, contacts])
  const rows = useMemo((): BoardRow[] => {
    const notesOf = groupBy(notes, ({ contactId }) => contacts.find(contactId)?.id ?? contactId)
    const toldBy = groupBy(published, ({ ownerUserId }) => ownerUserId)
    const { roster, contactById, linkedUserIdByContactId } = resolveCrewRoster({
      contacts: contacts.shown,
      connectedUserIds: connections.flatMap(({ status, uid: other }) =>
        status === 'accepted' && other ? [other] : [],
      ),
      bookedContactIds: bookings.byContactId.keys(),
      notedContactIds: notesOf.keys(),
    })
    return [...roster]
      .map((contactId): BoardRow => {
        const contact = contactById.get(contactId)
        const linkedUserId = linkedUserIdByContactId.get(contactId)
        const layers = {
          bookings: bookings.byContactId.get(contactId) ?? [],
          notes: notesOf.get(contactId) ?? [],
          awayFromProjects: bookings.awayByContactId.get(contactId) ?? [],
          published: toldBy.get(linkedUserId ?? '') ?? (uid && linkedUserId === uid ? none : undefined),
        }
        return {
          contactId,
          contact,
          name: contact?.name ?? '',
          role: contact ? shownRole(contact) : '',
          linkedUserId,
          days: days.map((day) => mergeAvailabilityLayers({ day, ...layers })),
        }
      })
      .sort((a, b) => a.name.localeCompare(b.name))
  }, [uid, contacts, connections, bookings, notes, published, days])
  return {
    rows,
    days,
    unlinked: [...bookings.unlinked.values()],
    own: published.filter(({ ownerUserId }) => ownerUserId === uid),
    refetch,
    isThisWeek: firstDay === thisWeek,
    step: (weeks: number) => setFirstDay(firstDay + weeks * 7),
    showToday: () => setFirstDay(thisWeek),
  }
}
