export type * from './composerPayload'
export { resolveDocDefinition, salesDefinition } from './resolveDocDefinition'
export { watermark, watermarkColors } from './watermark'
