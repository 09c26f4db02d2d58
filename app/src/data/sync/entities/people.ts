import type { EntityDefinition } from '../entityRegistry'
import {
  validateConnection,
  validateConnectionRequest,
  validateContactMerge,
  validateShareSettings,
} from '../validators/people'

export default [
  { type: 'contactMergeMap', stateKey: 'contactMergeMap', shape: 'list', validator: validateContactMerge },
  { type: 'crewAvailabilityNotes', stateKey: 'crewAvailabilityNotes', shape: 'list' },
  { type: 'shareSettings', stateKey: 'shareSettings', shape: 'list', validator: validateShareSettings },
  { type: 'connectionRequests', stateKey: null, shape: 'list', validator: validateConnectionRequest },
  { type: 'connections', stateKey: null, shape: 'list', validator: validateConnection },
  { type: 'customAgreements', stateKey: 'customAgreements', shape: 'list', sensitive: true },
  { type: 'sharedDocuments', stateKey: 'sharedDocuments', shape: 'list' },
  { type: 'timeEntries', stateKey: 'timeEntries', shape: 'list' },
  { type: 'timeEntryVersions', stateKey: 'timeEntryVersions', shape: 'list' },
  { type: 'timesheetProjects', stateKey: 'timesheetProjects', shape: 'list' },
] satisfies EntityDefinition[]
