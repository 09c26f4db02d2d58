export { type PinnedSearch, useCategorySearchHistory } from './useCategorySearchHistory'
export { useGearListOperations } from './useGearListOperations'
export { type RequirementsApi, useProjectRequirements } from './useProjectRequirements'
