/*
 * Runs the upload check on blobs at and around its limits, and on a value that is no blob.
 */
import { expect, it } from 'vitest'
import { assertUploadableImage } from './assertUploadableImage'

const image = (size: number, type = 'image/webp') => new Blob([new Uint8Array(size)], { type })

// Null means that the value passes. The limit itself is allowed: 10 * 1024 * 1024 is 10485760, and
// one byte more throws.
it.each([
  ['a picture of the largest size', image(10_485_760), null],
  ['one of a browser without WebP', image(1, 'image/jpeg'), null],
  ['one without a type', image(1, ''), null],
  ['one that is too large', image(10_485_761), '10485761 bytes exceeds 10485760 byte limit'],
  ['an empty file', image(0), 'empty blob'],
  ['a picture that nobody has shrunk', image(1, 'image/png'), 'got "image/png"'],
  ['no file', 'x', 'requires a Blob'],
])('judges %s', (_, value, problem) => {
  const check = () => assertUploadableImage(value)
  // A string given to `toThrow` need only be part of the message.
  if (problem) expect(check).toThrow(problem)
  else expect(check).not.toThrow()
})
