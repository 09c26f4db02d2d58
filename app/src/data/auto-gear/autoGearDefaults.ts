import { computedActions } from './autoGearComputed'
import { type AutoGearRule, alwaysTrigger } from './autoGearSchema'

const idPrefix = 'factory-'

/** In the order in which they run. */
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
  factoryActions.map((action) => ({
    id: idPrefix + action,
    name: computedActions[action]?.label ?? '',
    enabled: true,
    _schemaVersion: 2,
    triggerCombinator: 'and',
    triggers: [alwaysTrigger()],
    action: 'add',
    items: [],
    computedAction: action,
  }))

export const isFactoryRule = ({ id }: AutoGearRule): boolean => id.startsWith(idPrefix)
