import { useMemo } from 'react'
import { useAddressBook } from '@/core/contacts'
import { useDayPlan } from '@/core/preproduction'
import {
  buildCallSheetCrewForDate,
  buildCallSheetSnapshot,
  getTemporaryCrewForDate,
  withContactDetails,
} from '@/data/call-sheets'
import type { Project } from '@/types'

/** The crew with what the address book knows, and a way to see a day as the project has it now. */
export function useLiveSheetData(project: Project) {
  const known = useAddressBook()
  const dayPlan = useDayPlan(project.id)
  const { crew, temporaryCrew } = project
  const projectCrew = useMemo(() => withContactDetails(crew, known), [crew, known])
  const bookedCrew = useMemo(() => withContactDetails(temporaryCrew, known), [temporaryCrew, known])
  return useMemo(
    () => ({
      /** What the shot list says of a day. */
      dayPlan,
      /** Everybody, for what is never frozen. */
      crew: [...projectCrew, ...bookedCrew],
      /** Who works on a day of the project as it stands then, within an edit. */
      crewFor: (current: Project, date: string) =>
        buildCallSheetCrewForDate({
          projectCrew: withContactDetails(current.crew, known),
          temporaryCrew: getTemporaryCrewForDate(
            { temporaryCrew: withContactDetails(current.temporaryCrew, known) },
            date,
          ),
          crewSchedule: current.crewSchedule,
          dateStr: date,
        }),
      snapshotFor: (date: string) =>
        buildCallSheetSnapshot({
          project,
          dateStr: date,
          projectCrew,
          temporaryCrew: getTemporaryCrewForDate({ temporaryCrew: bookedCrew }, date),
          getRequiredCastForDate: (day) => dayPlan.getRequiredCastForDate(project, day),
        }),
    }),
    [project, dayPlan, projectCrew, bookedCrew, known],
  )
}

export type LiveSheetData = ReturnType<typeof useLiveSheetData>
