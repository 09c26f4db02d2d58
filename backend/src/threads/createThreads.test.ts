import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { createThreads } from './createThreads'

const program = `import { parentPort } from 'node:worker_threads'
parentPort.on('message', (job) => {
  if (job === 'crash') throw new Error('broken')
  while (job === 'endless') {}
  parentPort.postMessage({ result: job })
})`

test('ends what takes too long, sends away whom nobody waits for, and goes on', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'threads-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const file = join(folder, 'program.mjs')
  writeFileSync(file, program)
  const ask = createThreads<string, string>(file, { atOnce: 1, waiting: 2, seconds: 2 })
  const answers = ['endless', 'crash', 'next', 'one too many'].map((job) =>
    ask(job).catch((error: Error & { code?: string }) => error.code ?? error.message),
  )
  expect(await Promise.all(answers)).toEqual(['too_much_work', 'broken', 'next', 'over_request_rate_limit'])
})
