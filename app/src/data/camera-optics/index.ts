// The sums behind the camera tools: depth of field, coverage, diopters, film.

export { type Coverage, calculateImageCircle, rateCoverage, sensorPresets } from './coverage'
export { calculateBlurDisc } from './depthOfField'
export {
  computeCloseFocus,
  computeDiopterResult,
  computeFarFocus,
  type Diopter,
  type DiopterResult,
  diopterStrengths,
  isLensPositionEstimated,
  lensPositionOf,
  traceDiopterChain,
  validateDiopter,
  validateDiopterStack,
} from './diopter'
export {
  type DiopterLens,
  type DiopterLensState,
  defaultMount,
  resolveDiopterLens,
  suggestDiopterPositions,
} from './diopterLens'
export { calculateDof, type DofResult, type DofState } from './dofResult'
export {
  type FilmFormat,
  type FilmId,
  type FilmMeasure,
  filmFormats,
  filmLength,
  readRunningTime,
  roundDown,
  runningTime,
} from './film'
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
  roundedUp,
} from './lengths'
export {
  computeShimRecommendation,
  flangeToleranceMm,
  imageDistanceForTotal,
  planShimKit,
  type Shim,
  type ShimAdvice,
  type ShimRecommendation,
} from './shim'
