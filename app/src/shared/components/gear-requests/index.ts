export { GearRequestDetails } from './GearRequestDetails'
export { GearRequestStatusChip } from './GearRequestStatusChip'
