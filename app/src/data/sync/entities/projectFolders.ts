import type { EntityDefinition } from '../entityRegistry'

export default {
  type: 'projectFolders',
  stateKey: null,
  shape: 'global',
  settingField: 'folders',
} satisfies EntityDefinition
