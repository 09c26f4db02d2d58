export { type CubeLut, parseCubeLut } from './cubeLut'
export * from './frame'
export { gradePixels, resolveViewfinderLook, VIEWFINDER_LOOKS } from './looks'
