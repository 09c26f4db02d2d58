import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import type { Duplex } from 'node:stream'
import type { EngineStart } from './engineProgram'
import engineProgram from './engineProgram?program'

/** The embedded database of a folder, in a process of its own: whatever somebody asks there, pages are answered. */
export function createEngineProcess(dataDir: string) {
  let running: ChildProcess | undefined
  let ended: Promise<unknown> = Promise.resolve()

  return {
    /** Starts the process anew, once the one before has ended: two would destroy the folder. */
    async connect(): Promise<Duplex> {
      await ended
      // The first is open for as long as the server lives, the last carries questions and answers.
      const stdio = ['pipe', 'inherit', 'inherit', 'pipe', 'ipc'] as const
      const started = spawn(process.execPath, [engineProgram, dataDir], { stdio: [...stdio] })
      running = started
      ended = once(started, 'exit')
      started.stdin?.on('error', () => {})
      const start = await Promise.race([
        once(started, 'message').then(([message]) => message as EngineStart),
        ended.then((): EngineStart => ({ problem: 'The embedded database ended while it was opened.' })),
      ])
      if ('problem' in start) throw new Error(start.problem)
      return started.stdio[3] as Duplex
    },
    /** Ends it in the middle of a question. It loses nothing that was answered. */
    kill: () => running?.kill('SIGKILL'),
    hasEnded: () => ended,
  }
}
