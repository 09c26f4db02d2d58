// Hands a project to another accounting program as a draft.

export { externalMappings } from './externalMappings'
export { draftsOfProject, handOver } from './handOver'
export { openServiceKey, removeServiceKey, saveServiceKey, useServiceKeys } from './serviceKeys'
