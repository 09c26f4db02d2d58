import { existsSync } from 'node:fs'
import { rm, writeFile } from 'node:fs/promises'
import { Socket } from 'node:net'
import { join } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { Worker } from 'node:worker_threads'
import type { PGlite } from '@electric-sql/pglite'
import { createWire } from './createWire'
import { startEngine } from './startEngine'

/** How this program says that it is ready, or why it isn't. */
export type EngineStart = { isReady: true } | { problem: string }

// Whoever kills the server must leave nobody behind who writes into its folder. A long question keeps this thread busy, so
// another one watches for the end of what only the server holds open.
const watch = `const { Socket } = require('node:net')
new Socket({ fd: 0 }).resume().on('close', () => process.kill(process.pid, 'SIGKILL'))`

async function openFolder(dataDir: string): Promise<PGlite> {
  const folder = join(dataDir, 'database')
  // A set-up that was cut short leaves a database that never opens again, and holds nothing yet.
  const mark = join(dataDir, 'setup-unfinished')
  if (existsSync(mark)) await rm(folder, { recursive: true, force: true })
  if (!existsSync(folder)) await writeFile(mark, '')
  const engine = await startEngine({ dataDir: folder })
  await rm(mark, { force: true })
  return engine
}

async function run(dataDir: string): Promise<void> {
  new Worker(watch, { eval: true })
  // The server ends this process itself, once its last question is answered. Signals reach them both.
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => {})
  const tell = (start: EngineStart) => new Promise((resolve) => process.send?.(start, resolve))
  try {
    const engine = await openFolder(dataDir)
    await tell({ isReady: true })
    const server = new Socket({ fd: 3, allowHalfOpen: true })
    await pipeline(server, createWire(engine), server)
    await engine.close()
  } catch (error) {
    await tell({ problem: (error as Error).message })
  }
  process.exit()
}
void run(String(process.argv[2]))
