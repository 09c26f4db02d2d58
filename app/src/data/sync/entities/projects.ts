import type { EntityDefinition } from '../entityRegistry'

export default [
  { type: 'projects', stateKey: 'projects', shape: 'list' },
  { type: 'templates', stateKey: 'templates', shape: 'list' },
] satisfies EntityDefinition[]
