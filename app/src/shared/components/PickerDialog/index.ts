export { PickerDialog } from './PickerDialog'
export type { PickerRow } from './PickerList'
export { usePicked } from './usePicked'
