// How business papers are laid out, and what the law wants on them.

export * from './blocks'
export { blockDefaults, type DocKind, defaultBlocks, docKinds, newBlock } from './defaultBlocks'
export { ensureDocumentMetaBlock, type LawfulPart, lawfulBlocks, missingByLaw } from './lawfulBlocks'
export { fontFamilies, type PageStyle, pageMarginPresets, sanitizePageStyle } from './pageStyle'
export { type PageTheme, resolvePageTheme } from './pageTheme'
export {
  buildPdfTemplateRecord,
  defaultTemplateOf,
  freezeRenderedTemplate,
  getRenderedSnapshot,
  type LayoutTemplate,
  type RenderedTemplate,
  resolveLayoutTemplate,
} from './templateRecord'
