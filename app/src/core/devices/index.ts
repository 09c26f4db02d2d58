export { type DeviceData, useDeviceData } from './catalogStore'
export {
  putCustomDevices,
  removeCustomDevices,
  setDeviceLibrary,
  setStockOverride,
  toggleFavoriteDevice,
  useDeviceLibrary,
} from './deviceLibrary'
