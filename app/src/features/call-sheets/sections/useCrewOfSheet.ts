/*
 * Turns the actions of the crew grid into edits of the project or of the sheet. Changes to the
 * crew or its days go through `write`, which applies them to the whole project and then renews the
 * sheet's copy of the crew for `date`, all in one `updateProject` call. A personal call concerns
 * the sheet alone and goes through `editSheet` instead.
 */
import { updateProject } from '@/core/projects'
import { datesOf } from '@/data/call-sheets'
import { crewPhases, daysFor, withBookedDay } from '@/data/crew-availability'
import type { PersonalCall } from '@/data/records/project-sections/callSheets'
import type { CrewDayStatus } from '@/data/records/project-sections/crewSchedule'
import { useTranslation } from '@/i18n'
import { nowIso } from '@/shared/utils/plain'
import { sharedId } from '@/shared/utils/stableId'
import type { CrewMember, Project, TemporaryCrewMember } from '@/types'
import type { SectionProps } from './sectionProps'

/**
 * What the crew grid of a sheet changes: the project's crew and its days, so that all other pages know it, and in the
 * same step the copy on the sheet.
 */
export function useCrewOfSheet({ project, sheet, editSheet, liveData }: SectionProps, date: string) {
  const { t } = useTranslation()
  const write = (change: (project: Project) => Project, actionDescription: string) =>
    updateProject(
      project.id,
      (current) => {
        const next = change(current)
        // Built from `next`, so that the copy already has the change just made. The project from
        // the last render would still lack it.
        const crew = liveData.crewFor(next, date)
        return {
          ...next,
          callSheets: next.callSheets?.map((other) => {
            if (other.id !== sheet.id) return other
            const changed = { ...other, changedAt: nowIso() }
            // The first day has its copy in `snapshot`, any other in `daySnapshots` under its
            // date. On a sheet for 4 and 5 January, an edit for the 5th leaves `snapshot` alone.
            // If the day has no copy yet, the sheet stays as it is, `changedAt` included.
            if (date === datesOf(other)[0])
              return other.snapshot ? { ...changed, snapshot: { ...other.snapshot, crew } } : other
            const day = other.daySnapshots?.[date]
            return day
              ? { ...changed, daySnapshots: { ...other.daySnapshots, [date]: { ...day, crew } } }
              : other
          }),
        }
      },
      { actionDescription },
    )

  return {
    setStatus: (id: string, status: CrewDayStatus) =>
      write(
        (current) => ({
          ...current,
          crewSchedule: {
            ...current.crewSchedule,
            [id]: { ...current.crewSchedule?.[id], [date]: status },
          },
        }),
        t('callSheet.crew.statusChanged', 'Change who works that day'),
      ),
    addPerson: (person: Omit<CrewMember, 'id'>, isOnlyToday: boolean) =>
      write(
        (current) => {
          // Two people may add the same person, each without a network.
          const known = [...(current.crew ?? []), ...(current.temporaryCrew ?? [])]
          // Project and lower-case name make the id, so "Nora Tiede" and "nora tiede" give one id
          // on two devices. Passing `known` lets a second person of that name on the same device
          // get another.
          const id = sharedId(`${current.id} ${person.name?.toLowerCase()}`, known)
          const callSheets = current.callSheets?.map((other) =>
            other.id === sheet.id ? { ...other, _addsGuests: isOnlyToday } : other,
          )
          const next = { ...current, ...(callSheets && { callSheets }) }
          if (!isOnlyToday) return { ...next, crew: [...(current.crew ?? []), { ...person, id }] }
          const booked: TemporaryCrewMember = { ...person, id, dateMode: 'specific', specificDates: [date] }
          return { ...next, temporaryCrew: [...(current.temporaryCrew ?? []), booked] }
        },
        t('callSheet.crew.added', 'Add person'),
      ),
    editPerson: (id: string, fields: Partial<CrewMember>) =>
      write(
        (current) => {
          // The caller does not say which list the person is in, so both are searched. A list that
          // the project lacks stays absent.
          const edited = <T extends CrewMember>(people: T[] | undefined) =>
            people?.map((member): T => (member.id === id ? { ...member, ...fields } : member))
          return {
            ...current,
            ...(current.crew && { crew: edited(current.crew) }),
            ...(current.temporaryCrew && { temporaryCrew: edited(current.temporaryCrew) }),
          }
        },
        t('callSheet.crew.edited', 'Edit person'),
      ),
    /** Somebody who came for single days no longer comes on this one. */
    cancelDay: (id: string) =>
      write(
        (current) => ({
          ...current,
          temporaryCrew: current.temporaryCrew?.flatMap((member) => {
            if (member.id !== id) return member
            const days = daysFor(member, crewPhases(current))
            const booked = withBookedDay(member, date, [...days, date])
            // The empty array disappears in `flatMap`, so whoever has no day left is dropped from
            // the list altogether.
            return booked.specificDates?.length ? booked : []
          }),
        }),
        t('callSheet.crew.cancelled', 'Take off the day'),
      ),
    // Merges into what is already set for this person, so the other fields survive. The names of
    // the changed fields are part of the undo key, which keeps typing into one field apart from
    // the next.
    setCall: (id: string, fields: PersonalCall) =>
      editSheet(
        (current) => ({
          ...current,
          overrides: {
            ...current.overrides,
            crew: { ...current.overrides?.crew, [id]: { ...current.overrides?.crew?.[id], ...fields } },
          },
        }),
        { field: `crew.${id}.${Object.keys(fields).join()}` },
      ),
  }
}
