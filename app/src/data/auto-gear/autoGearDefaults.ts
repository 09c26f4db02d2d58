import { computedActions } from './autoGearComputed'
import { type AutoGearRule, newRule } from './autoGearSchema'

const idPrefix = 'factory-'

/** The actions of the factory rules, in the order in which they run. */
const factoryActions = [
  'suggestChargers',
  'suggestBatteries',
  'suggestPowerCables',
  'suggestMonitorCables',
  'suggestFizCables',
  'suggestPowerPlates',
  'suggestCameraSupport',
  'suggestVideoDistributionMonitors',
  'suggestFocusMonitor',
  'suggestMediaReaders',
]

/** The rules that everybody starts with: each always runs and computes one kind of gear. */
export const getFactoryRules = (): AutoGearRule[] =>
  factoryActions.map((computedAction) => ({
    ...newRule(),
    id: idPrefix + computedAction,
    name: computedActions[computedAction]?.label ?? '',
    computedAction,
  }))

export const isFactoryRule = ({ id }: AutoGearRule): boolean => id.startsWith(idPrefix)
