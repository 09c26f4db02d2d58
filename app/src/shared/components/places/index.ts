export { HotelsEditor } from './HotelsEditor'
export { LocationsEditor } from './LocationsEditor'
export { usePlaces } from './usePlaces'
