import type { EntityDefinition } from '../entityRegistry'
import { validateTemplate } from '../validators/templates'

export default [
  { type: 'projectVersions', stateKey: 'projectVersions', shape: 'list' },
  { type: 'templates', stateKey: 'templates', shape: 'list', validator: validateTemplate },
  { type: 'projectDocuments', stateKey: 'projectDocuments', shape: 'list' },
  { type: 'timelineEvents', stateKey: 'timelineEvents', shape: 'list' },
] satisfies EntityDefinition[]
