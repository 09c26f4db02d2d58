export { removeTrackedGear, renameTrackedGear } from './trackedGear'
export { useComputedEntries } from './useComputedEntries'
export { handedInKey, useHandedInWeeks } from './useHandedInWeeks'
export { useProjectTimeSummary } from './useProjectTimeSummary'
