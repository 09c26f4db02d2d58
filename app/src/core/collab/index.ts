export { createPartSync, forgetPartSync, openVault } from './createPartSync'
export { createSharedProjects, type SharedProjectPorts } from './createSharedProjects'
export { hasHandIns, noteHandIns } from './crewHandIns'
export { embedContacts } from './embedContacts'
export { followPlaces } from './followPlaces'
export { nameOwnGear } from './nameOwnGear'
export { createOwnRecords } from './ownRecords'
export { ownRecords, projectOfPart } from './partViews'
export {
  getProjectAccess,
  type ProjectAccess,
  useHiddenBudgets,
  useProjectAccess,
  useProjectsToChange,
  withVisibleRates,
} from './projectAccess'
export { revokeAccess } from './revokeAccess'
export {
  installSharedProjects,
  refreshSharedProjects,
  shareProject,
  stopSharing,
} from './sharedProjectsDriver'
export { whileSharing } from './whileSharing'
export { employerIn, withOwnCustomer, withoutForeignClient } from './whoPays'
