export { DevicePickerModal } from './DevicePickerModal'
export type { PickedDevice } from './usePicker'
