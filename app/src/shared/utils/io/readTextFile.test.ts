/*
 * Checks that lone carriage returns become line feeds, while text with line feeds stays unchanged.
 */
import { expect, it } from 'vitest'
import { readTextFile } from './readTextFile'

it.each([
  ['Name\rBo', 'Name\nBo'],
  ['Name\r\nBo', 'Name\r\nBo'],
])('parts the lines of a table also as Excel on a Mac can save it: %j', async (saved, text) => {
  expect(await readTextFile(new Blob([saved]))).toBe(text)
})
