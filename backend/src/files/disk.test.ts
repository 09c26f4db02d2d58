import { mkdtemp, readdir } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { createDisk } from './disk'

const gigabyte = 2 ** 30

test.each([
  ['a small disk with a fifth free', 20, 4, true],
  ['a small disk with a twentieth free', 20, 1, false],
  ['a large disk with 6 GB free', 1000, 6, true],
  ['a large disk with 4 GB free', 1000, 4, false],
])('leaves room for the database: %s', async (_, total, free, isKept) => {
  const folder = await mkdtemp(join(tmpdir(), 'disk-'))
  const disk = createDisk(folder, async () => ({ total: total * gigabyte, free: free * gigabyte }))
  const answer = await disk.write(new Uint8Array(3)).catch(({ status }: { status: number }) => status)
  expect(await readdir(folder)).toEqual(isKept ? [answer] : [])
  if (!isKept) expect(answer).toBe(507)
})
