export { buildMonitorKit, computedActions } from './autoGearComputed'
export { type AutoGearContext, buildProjectContext } from './autoGearContext'
export { getFactoryRules, isFactoryRule } from './autoGearDefaults'
export {
  buildBrandRigMap,
  buildCameraFamilyAccessoryMap,
  buildDeviceOptionLists,
  listGimbalBodies,
  listMonitorsBySize,
} from './autoGearDeviceOptions'
export { logicCollections, type RemovedRow } from './autoGearEngine'
export {
  autoRuleName,
  collectionLabel,
  computedActionAbout,
  computedActionLabel,
  computedActionSource,
  filterPresetLabel,
  inRunningOrder,
  matchModeLabel,
  operatorWord,
  type RuleSection,
  ruleName,
  ruleSearchFields,
  ruleSectionOf,
  summarizeLogicBlock,
  summarizeTriggers,
  triggerLabel,
} from './autoGearNaming'
export {
  type AutoGearRule,
  type AutoGearTrigger,
  alwaysTrigger,
  type LogicOperator,
  newRule,
  normalizeRules,
  normalizeTrigger,
  type RuleItem,
} from './autoGearSchema'
export { type ContextFingerprint, changedFacts, concernsRule, fingerprintContext } from './contextFingerprint'
export type { RewordedRow, SurplusUnits } from './dedupeSuggestions'
export { type GearGeneration, type GearProposal, generateGear } from './generateGear'
export { builtInHardware, focusMonitorOf, hardwareFields, overridesHardware } from './hardwareDefaults'
export { defaultBatteries, filterPresets, type LogicBlock, type LogicSource } from './logicBlocks'
export { isOpenRow, reasonsOf, withoutUnits } from './ruleRows'
export { numericTriggerTypes, TRIGGER_TYPES, type TriggerTypeKey } from './triggerTypes'
export { failureText, findUnknownPart, unknownCondition } from './unknownParts'
export { readDistributedMonitor, VIDEO_DISTRIBUTION } from './videoDistribution'
