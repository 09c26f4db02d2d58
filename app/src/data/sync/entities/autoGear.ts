import type { EntityDefinition } from '../entityRegistry'

export default [
  { type: 'autoGearCategoryOrder', stateKey: null, shape: 'global', settingField: 'order' },
  { type: 'autoGearPresets', stateKey: null, shape: 'global', settingField: 'presets' },
] satisfies EntityDefinition[]
