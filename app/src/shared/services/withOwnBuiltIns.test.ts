/*
 * Checks that the global built-ins are restored even when the loading script rejects halfway.
 */
import { expect, it } from 'vitest'
import { withOwnBuiltIns } from './withOwnBuiltIns'

it('gives everybody else back what a script replaced, also when it fails', async () => {
  const builtIns = () => [JSON.parse, JSON.stringify, Array.prototype.push]
  const own = builtIns()
  const load = async () => {
    JSON.parse = JSON.stringify = () => 'slow'
    Array.prototype.push = () => 0
    throw new Error('broken')
  }
  await expect(withOwnBuiltIns(load)).rejects.toThrow('broken')
  // Functions are equal only by identity, so a substitute could not pass.
  expect(builtIns()).toEqual(own)
})
