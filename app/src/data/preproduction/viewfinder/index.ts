export { type CubeLut, CubeLutError, parseCubeLut } from './cubeLut'
export * from './frame'
export { gradePixels, resolveViewfinderLook, VIEWFINDER_LOOKS } from './looks'
