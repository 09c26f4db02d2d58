import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { verifyToken } from './accounts/tokens'
import { loadKeys, renewSigningKeys } from './keys'

test('new signing keys end what was signed, and leave what was encrypted readable', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'keys-'))
  await expect(renewSigningKeys(folder)).rejects.toThrow('There are no keys in')
  const { signingKey, anonKey, serviceKey, ...others } = await loadKeys(folder)
  await (await renewSigningKeys(folder))()
  const renewed = await loadKeys(folder)
  await expect(verifyToken(anonKey, renewed.signingKey)).rejects.toThrow('invalid')
  await expect(verifyToken(serviceKey, renewed.signingKey)).rejects.toThrow('invalid')
  expect(await verifyToken(renewed.serviceKey, renewed.signingKey)).toMatchObject({ role: 'service_role' })
  expect(renewed).toMatchObject(others)
  await rm(folder, { recursive: true })
})
