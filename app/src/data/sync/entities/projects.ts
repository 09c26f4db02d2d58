import type { EntityDefinition } from '../entityRegistry'
import { validateTemplate } from '../validators/templates'

export default [
  { type: 'projects', stateKey: 'projects', shape: 'list' },
  { type: 'projectVersions', stateKey: 'projectVersions', shape: 'list' },
  { type: 'templates', stateKey: 'templates', shape: 'list', validator: validateTemplate },
  { type: 'projectDocuments', stateKey: 'projectDocuments', shape: 'list' },
  { type: 'timelineEvents', stateKey: 'timelineEvents', shape: 'list' },
] satisfies EntityDefinition[]
