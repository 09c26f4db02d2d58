import { ownedGearTitle } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { isRecord } from '@/shared/utils/plain'
import { list, mapList } from '@/shared/utils/shape'
import type { AppState, CrewMember, Project } from '@/types'
import type { Examination, Finding } from './examination'

export interface ReferenceOptions {
  /** The ids of all devices of the catalogue; without them no link to a device counts as broken. */
  stockDeviceIds?: ReadonlySet<string> | null
  /** The person whose data this is; the crew of other people's projects stands in their contacts, not in these. */
  userUid?: string | null
}

const idsOf = (value: unknown): Set<unknown> =>
  new Set(list<{ id?: unknown }>(value).map((entry) => entry?.id))

export function examineReferences(
  state: AppState,
  { stockDeviceIds, userUid }: ReferenceOptions,
): Examination {
  const findings: Finding[] = []
  const contacts = idsOf(state.contacts)
  const devices = idsOf(state.deviceLibrary?.items)

  const checkProject = (project: Project): Project => {
    if (!isRecord(project) || !Array.isArray(project.crew)) return project
    if (project.ownerUid && project.ownerUid !== userUid) return project
    const embedded = idsOf(project.embeddedContacts)
    const crew = mapList(project.crew, (member: CrewMember) => {
      const contactId = isRecord(member) ? member.contactId : undefined
      if (!contactId || contacts.has(contactId) || embedded.has(contactId)) return member
      findings.push({
        issue: `Crew member "${member.name || member.id}" in project ${project.id} links a missing contact`,
        repair: `Clear contact of crew member "${member.name || member.id}" in project ${project.id}`,
        log: `Cleared missing contact ${contactId} of a crew member in project ${project.id}`,
      })
      const { contactId: _, ...rest } = member
      return rest as CrewMember
    })
    return crew === project.crew ? project : { ...project, crew }
  }

  const checkOwnedGear = (item: OwnedGearItem): OwnedGearItem => {
    const deviceId = isRecord(item) ? item.device_library_item_id : undefined
    if (!deviceId || !stockDeviceIds?.size) return item
    if (devices.has(deviceId) || stockDeviceIds.has(deviceId as string)) return item
    findings.push({
      issue: `Owned gear "${ownedGearTitle(item) || item.id}" links a missing device`,
      repair: `Clear device of owned gear ${item.id}`,
      log: `Cleared missing device ${deviceId} of owned gear ${item.id}`,
    })
    return { ...item, device_library_item_id: undefined }
  }

  const projects = mapList(list<Project>(state.projects), checkProject)
  const ownedGear = mapList(list<OwnedGearItem>(state.ownedGear), checkOwnedGear)
  return { findings, repaired: findings.length ? { ...state, projects, ownedGear } : state }
}
