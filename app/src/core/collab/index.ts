export { createSharedProjects, type SharedProjectPorts } from './createSharedProjects'
export { followPlaces } from './followPlaces'
export { getProjectAccess, type ProjectAccess, useProjectAccess } from './projectAccess'
export { revokeAccess } from './revokeAccess'
export {
  installSharedProjects,
  refreshSharedProjects,
  shareProject,
  stopSharing,
} from './sharedProjectsDriver'
