// Who plans a project together, with their departments, roles and rights.

export type { ProjectInvite, ProjectMember, ReceivedInvite } from './collabProjectMembership'
export type { CollabServer, SharedProjectHead, SharedSnapshot, SnapshotPart } from './collabServer'
export {
  allNamesOfRole,
  CREW_DEPARTMENT_ORDER,
  CREW_ROLE_ALIASES,
  type CrewDepartment,
  crewRolesByDepartment,
  departmentLabel,
  departmentOfPerson,
  departmentsOfPerson,
  roleInAllWords,
  rolesToOffer,
  roleToDepartment,
} from './crewRoles'
