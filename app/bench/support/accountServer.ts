/*
 * Runs the built server as a child process for a measurement and offers helpers to time and query
 * it. The port is picked once, when the module loads, so address holds for every call and only one
 * server can run at a time.
 */
import { type ChildProcess, spawn } from 'node:child_process'
import { findFreePort } from '../../../tools/findFreePort.mjs'
import { root } from '../../../tools/setup.mjs'

const port = await findFreePort()
export const address = `http://127.0.0.1:${port}`

export const timed = async (work: () => PromiseLike<unknown>): Promise<number> => {
  const start = performance.now()
  await work()
  return performance.now() - start
}

/** Runs the built server with its data in a folder, and tells its process. */
export async function withServer<T>(
  dataDir: string,
  measure: (processId: number) => Promise<T>,
  settings: NodeJS.ProcessEnv = {},
): Promise<T> {
  const server: ChildProcess = spawn(process.execPath, [`${root}/backend/dist/server.js`], {
    env: { ...process.env, ...settings, PORT: String(port), DATA_DIR: dataDir },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  // Listens from the start, so an exit during the measurement is not missed; the wait at the end
  // would otherwise never finish.
  const ended = new Promise((resolve) => server.once('exit', resolve))
  // The server's first output is taken as the sign that it is ready.
  await new Promise((resolve) => server.stdout?.once('data', resolve))
  try {
    return await measure(server.pid ?? 0)
  } finally {
    server.kill()
    await ended
  }
}

/** Wakes the database. */
export async function ask(): Promise<string> {
  const { anonKey } = (await (await fetch(`${address}/api/config`)).json()) as { anonKey: string }
  await (
    await fetch(`${address}/rest/v1/stock_versions`, { headers: { authorization: `Bearer ${anonKey}` } })
  ).text()
  return anonKey
}
