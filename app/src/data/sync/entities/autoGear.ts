import type { EntityDefinition } from '../entityRegistry'

export default [
  { type: 'autoGearCategoryOrder', stateKey: null, shape: 'global' },
  { type: 'autoGearPresets', stateKey: null, shape: 'global' },
] satisfies EntityDefinition[]
