export * from './geometry'
export { resolveLinkMetadata, uploadLinkThumbnail } from './linkPreview'
