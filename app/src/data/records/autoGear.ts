import { separateRecord } from '../recordKind'

/** Rules that propose gear in every project. */
export const autoGearGlobalRules = separateRecord('autoGearGlobalRules', {
  settingField: 'rules',
})
/** Rules for gear that were saved together, under a name. */
export const autoGearPresets = separateRecord('autoGearPresets', { settingField: 'presets' })
/** The order in which somebody wants the categories of gear lists. */
export const autoGearCategoryOrder = separateRecord('autoGearCategoryOrder', { settingField: 'order' })
