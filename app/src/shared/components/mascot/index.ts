export { Mascot } from './Mascot'
export { useMascotName } from './useMascotName'
