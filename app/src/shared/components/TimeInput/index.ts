export { TimeInput } from './TimeInput'
export * from './timeInputUtils'
export { type TimeInputOptions, useTimeInput } from './useTimeInput'
