export {
  type LengthUnit,
  type LengthUnits,
  lengthFieldText,
  type Measure,
  measure,
  measureText,
  millimetres,
  readDecimal,
  readLength,
} from './lengths'
