export { GearPicker } from './GearPicker'
export type { PickedGear } from './useGearPicker'
export { WornGearQuestion } from './WornGearQuestion'
