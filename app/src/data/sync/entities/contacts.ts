import type { EntityDefinition } from '../entityRegistry'

export default [{ type: 'contacts', stateKey: 'contacts', shape: 'list' }] satisfies EntityDefinition[]
