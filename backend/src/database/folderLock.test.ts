import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { lockFolder } from './folderLock'

test.each([
  ['a full disk left it empty', ''],
  ['the machine has started anew since, and its number is another program’s', `${process.ppid} earlier-boot`],
])('a lock that nobody holds keeps nobody out: %s', (_, left) => {
  const folder = mkdtempSync(join(tmpdir(), 'lock-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  writeFileSync(join(folder, 'server.lock'), left)
  expect(() => lockFolder(folder)).not.toThrow()
})
