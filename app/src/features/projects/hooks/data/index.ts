export { type PinnedSearch, useCategorySearchHistory } from './useCategorySearchHistory'
export { useGearListOperations } from './useGearListOperations'
export { useOwnedAssignmentStamp } from './useOwnedAssignmentStamp'
export { type RequirementsApi, useProjectRequirements } from './useProjectRequirements'
