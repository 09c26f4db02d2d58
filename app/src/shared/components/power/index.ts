export { BatteryChoice, type BatteryFields } from './BatteryChoice'
export { PowerCompatibility } from './PowerCompatibility'
export { PowerResult } from './PowerResult'
export { RuntimeValue } from './RuntimeValue'
