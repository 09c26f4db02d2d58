export { useGearListOperations } from './useGearListOperations'
export { useOwnedAssignmentStamp } from './useOwnedAssignmentStamp'
