export { useGearListOperations } from './useGearListOperations'
export { type RequirementsApi, useProjectRequirements } from './useProjectRequirements'
