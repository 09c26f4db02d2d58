export { DeviceSelectField, type FieldLock } from './DeviceSelectField'
export { type DeviceChoice, useDeviceOptions } from './useDeviceOptions'
export { useFavoriteDevices } from './useFavoriteDevices'
