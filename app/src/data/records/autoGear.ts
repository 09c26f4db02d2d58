import { separateRecord } from '../recordKind'

export const autoGearGlobalRules = separateRecord('autoGearGlobalRules', {
  settingField: 'rules',
})
export const autoGearPresets = separateRecord('autoGearPresets', { settingField: 'presets' })
export const autoGearCategoryOrder = separateRecord('autoGearCategoryOrder', { settingField: 'order' })
