export { removeTrackedGear, renameTrackedGear } from './trackedGear'
export { useComputedEntries } from './useComputedEntries'
export { useProjectTimeSummary } from './useProjectTimeSummary'
