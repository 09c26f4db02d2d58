const maxBytes = 10 * 1024 * 1024

/** Every image passes here before it goes to a bucket: callers have shrunk it to WebP. */
export function assertUploadableImage(value: unknown): asserts value is Blob {
  if (!(value instanceof Blob)) throw new Error('Image upload requires a Blob')
  if (value.size === 0) throw new Error('Image upload rejected: empty blob')
  if (value.size > maxBytes)
    throw new Error(`Image upload rejected: ${value.size} bytes exceeds ${maxBytes} byte limit`)
  if (value.type && value.type !== 'image/webp') {
    throw new Error(
      `Image upload rejected: expected image/webp, got "${value.type}". Caller must pre-compress.`,
    )
  }
}
