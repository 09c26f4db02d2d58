import { separateRecord } from '../recordKind'
import { validateAutoGearRules } from '../sync/validators/autoGearGlobalRules'

export const autoGearGlobalRules = separateRecord('autoGearGlobalRules', {
  settingField: 'rules',
  check: validateAutoGearRules,
})
export const autoGearPresets = separateRecord('autoGearPresets', { settingField: 'presets' })
export const autoGearCategoryOrder = separateRecord('autoGearCategoryOrder', { settingField: 'order' })
