const maxBytes = 10 * 1024 * 1024

/** What shrunk pictures are: browsers that cannot write WebP give a JPEG. */
const shrunkTypes: readonly string[] = ['image/webp', 'image/jpeg']

/** Pictures pass here on their way to a bucket. A damaged file must not take the place of a photo. */
export function assertUploadableImage(value: unknown): asserts value is Blob {
  if (!(value instanceof Blob)) throw new Error('Image upload requires a Blob')
  if (value.size === 0) throw new Error('Image upload rejected: empty blob')
  if (value.size > maxBytes)
    throw new Error(`Image upload rejected: ${value.size} bytes exceeds ${maxBytes} byte limit`)
  if (value.type && !shrunkTypes.includes(value.type)) {
    throw new Error(
      `Image upload rejected: expected image/webp, got "${value.type}". Caller must pre-compress.`,
    )
  }
}
