/*
 * Checks that only the last path part counts, and that a leading or trailing dot gives "bin".
 */
import { expect, it } from 'vitest'
import { safeStorageExtension } from './safeStorageExtension'

it.each([
  ['archive.tar.GZ', 'gz'],
  ['a/.bashrc', 'bin'],
  ['x.', 'bin'],
  ['C:\\b.JPG', 'jpg'],
  ['a.b/receipt', 'bin'],
  [null, 'bin'],
])('finds the extension of %s', (name, extension) => {
  expect(safeStorageExtension(name)).toBe(extension)
})
