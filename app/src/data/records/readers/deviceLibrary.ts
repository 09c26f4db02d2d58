export { normalizeDeviceLibrary as default } from '../../normalizers/deviceLibraryNormalizer'
