import { useCallback, useMemo } from 'react'
import { useAddressBook } from '@/core/contacts'
import { useDayPlan } from '@/core/preproduction'
import {
  buildCallSheetCrewForDate,
  buildCallSheetSnapshot,
  getTemporaryCrewForDate,
  withContactDetails,
  withSheetDetails,
} from '@/data/call-sheets'
import { foodToAskFor, withKnownFood } from '@/data/dietary'
import type { CrewMember, Project } from '@/types'

/** The crew with what the address book knows, and a way to see a day as the project has it now. */
export function useLiveSheetData(project: Project) {
  const known = useAddressBook()
  const dayPlan = useDayPlan(project.id)
  const { crew, temporaryCrew, callSheets } = project
  const withDetails = useCallback(
    <T extends CrewMember>(members: readonly T[] | undefined) =>
      withSheetDetails(withContactDetails(members, known), callSheets, known),
    [callSheets, known],
  )
  const projectCrew = useMemo(() => withDetails(crew), [crew, withDetails])
  const bookedCrew = useMemo(() => withDetails(temporaryCrew), [temporaryCrew, withDetails])
  const everybody = useMemo(
    () => withKnownFood([...projectCrew, ...bookedCrew], known),
    [projectCrew, bookedCrew, known],
  )
  return useMemo(
    () => ({
      /** What the shot list says of a day. */
      dayPlan,
      /** Everybody, for what is never frozen. */
      crew: everybody,
      foodToAskFor: foodToAskFor(everybody, known),
      /** Who works on a day of the project as it stands then, within an edit. */
      crewFor: (current: Project, date: string) =>
        buildCallSheetCrewForDate({
          projectCrew: withDetails(current.crew),
          temporaryCrew: getTemporaryCrewForDate({ temporaryCrew: withDetails(current.temporaryCrew) }, date),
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
    [project, dayPlan, projectCrew, bookedCrew, everybody, known, withDetails],
  )
}

export type LiveSheetData = ReturnType<typeof useLiveSheetData>
