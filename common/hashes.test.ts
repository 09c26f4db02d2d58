/*
 * Pins the stored hash of a recovery code, which ignores case and separators but depends on the
 * user; changed parameters would invalidate stored hashes.
 */
import { expect, it } from 'vitest'
import { hashRecoveryCode } from './hashes'

it('hashes a recovery code for its owner as ever, however it is typed: the server keeps nothing else', async () => {
  const hash = await hashRecoveryCode('abcd efgh', 'user-1')
  expect(hash).toBe('ICrsN46Swk0Wll0+1kKu0xUT4rBtWloqB4qQDplvtY0=')
  expect(await hashRecoveryCode('ABCD-EFGH', 'user-2')).not.toBe(hash)
  await expect(hashRecoveryCode(' - ', 'user-1')).rejects.toThrow('Recovery code is required')
})
