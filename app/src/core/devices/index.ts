// The device library as screens read and edit it.

export { type DeviceData, loadCatalog, useDeviceCatalog } from './catalogStore'
export {
  putCustomDevices,
  removeCustomDevices,
  setDeviceLibrary,
  setStockOverride,
  sortFavoriteDevices,
  toggleFavoriteDevice,
  useDeviceLibrary,
} from './deviceLibrary'
export { mergedGear } from './mergedGear'
