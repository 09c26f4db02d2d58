import type { AddressBook } from '@/data/contacts'
import { crewStatusOn, isWorking, temporaryStatusOn } from '@/data/projects'
import type { CallSheet, CallSheetCrewRow } from '@/data/records/project-sections/callSheets'
import type { CrewSchedule } from '@/data/records/project-sections/crewSchedule'
import type { Translate } from '@/i18n'
import { effectiveDietary } from '@/shared/utils/dietaryProfile'
import type { CrewMember, Project, TemporaryCrewMember } from '@/types'

/** The crew with what only the address book knows of them. */
export function withContactDetails<T extends CrewMember>(
  crew: readonly T[] | undefined,
  contacts: AddressBook,
): T[] {
  return (Array.isArray(crew) ? crew : []).map((member) => {
    const contact = contacts.find(member.contactId)
    if (!contact) return member
    return {
      ...member,
      contactId: contact.id,
      name: member.name || contact.name,
      role: member.role || contact.role,
      department: member.department || contact.department,
      phone: member.phone || contact.phone || contact.phones?.[0],
      email: member.email || contact.email || contact.emails?.[0],
      dietary: effectiveDietary(member.dietary, contact.dietary) ?? undefined,
    }
  })
}

/**
 * The crew with what only a colleague's address book knows of them: how to reach them stands on the sheets that they have
 * written. Otherwise this device would take it off there.
 */
export function withSheetDetails<T extends CrewMember>(
  crew: readonly T[],
  sheets: readonly CallSheet[] | undefined,
  contacts: AddressBook,
): T[] {
  const written = new Map(
    (Array.isArray(sheets) ? sheets : [])
      .flatMap(({ snapshot, daySnapshots }: CallSheet) => [snapshot, ...Object.values(daySnapshots ?? {})])
      .flatMap((snapshot) => snapshot?.crew ?? [])
      .filter(({ phone, email }) => phone || email)
      .map((row) => [row.id, row]),
  )
  return crew.map((member) => {
    const row = written.get(member.id)
    if (!row || !member.contactId || contacts.find(member.contactId)) return member
    return { ...member, phone: member.phone || row.phone, email: member.email || row.email }
  })
}

export const getTemporaryCrewForDate = (
  { temporaryCrew }: Pick<Project, 'temporaryCrew'>,
  date: string,
): TemporaryCrewMember[] =>
  (Array.isArray(temporaryCrew) ? temporaryCrew : []).filter((member) =>
    isWorking(temporaryStatusOn(member, date)),
  )

interface CrewOfDay {
  projectCrew: readonly CrewMember[] | undefined
  temporaryCrew?: readonly TemporaryCrewMember[]
  crewSchedule?: CrewSchedule
  dateStr: string
}

/** Who works on a day, each person once. */
export function buildCallSheetCrewForDate({
  projectCrew,
  temporaryCrew,
  crewSchedule,
  dateStr,
}: CrewOfDay): CallSheetCrewRow[] {
  const known = new Set<string>()
  const rows: CallSheetCrewRow[] = []
  for (const member of Array.isArray(projectCrew) ? projectCrew : []) {
    const status = crewStatusOn({ crewSchedule }, member, dateStr)
    if (!isWorking(status)) continue
    rows.push(crewRow(member, member.id, status, false))
    if (member.contactId) known.add(member.contactId)
    known.add(member.id)
  }
  for (const member of Array.isArray(temporaryCrew) ? temporaryCrew : []) {
    const id = member.id || `temp-${member.name ?? ''}`
    const identity = member.contactId || id
    if (known.has(identity) || known.has(id)) continue
    known.add(identity)
    rows.push(crewRow(member, id, 'confirmed', true))
  }
  return rows
}

/** Stands on sheets for a person who has no name yet, in whatever language they are read. */
const unnamed = 'Unknown'

/** The name of somebody on a sheet, as a screen or a paper shows it. */
export const crewName = (name: string, t: Translate): string =>
  name === unnamed ? t('callSheet.crew.unnamed', 'Unknown') : name

const crewRow = (
  { name, role, phone, email, department }: CrewMember,
  id: string,
  status: CallSheetCrewRow['status'],
  isTemporary: boolean,
): CallSheetCrewRow => ({
  id,
  name: name || unnamed,
  role: role || '',
  phone: phone || '',
  email: email || '',
  status,
  callTime: '',
  wrapTime: '',
  isTemporary,
  ...(department && { department }),
})
