/** What reading the catalogue takes: it loads with the catalogue, when the first screen stands. */
export {
  loadDeviceCatalog,
  onCatalogUpdated,
  toLibraryItems,
  withCustomDevices,
  withStockOverrides,
} from '@/data/devices'
export { regenerateAllPackageGear } from '@/data/projects'
