import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { isSameName } from '@/shared/utils/shape'
import type { CrewMember } from '@/types'
import { isSectionOn } from './sheetValues'

/** Whom the drives of a sheet name though they don't work that day: others would wait for them, or for their car. */
export function absentFromDrives(
  sheet: CallSheet,
  crewOfDay: readonly Pick<CrewMember, 'id' | 'name'>[],
  everybody: readonly CrewMember[],
): string[] {
  const drives = isSectionOn(sheet, 'driveSchedule') ? (sheet.driveSchedule ?? []) : []
  const named = drives.flatMap(({ driver = '', passengers = '' }) => [
    driver,
    ...passengers.split(/[,;/&+\n]/),
  ])
  const isThere = ({ id, name }: CrewMember) =>
    crewOfDay.some((member) => member.id === id || isSameName(member.name, name))
  const absent = everybody.filter((member) => member.name?.trim() && !isThere(member))
  return absent.flatMap(({ name = '' }) => (named.some((other) => isSameName(other, name)) ? name : []))
}
