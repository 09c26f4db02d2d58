export { GearRequestDetails } from './GearRequestDetails'
export { GearRequestStatusChip } from './GearRequestStatusChip'
export { RequestWords } from './RequestWords'
