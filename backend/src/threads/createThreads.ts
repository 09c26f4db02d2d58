import { Worker } from 'node:worker_threads'
import { Refusal } from '../http/refusal'
import type { TimedShare } from '../limits'
import type { ThreadAnswer } from './answerJobs'
import { createGate } from './createGate'

/** An unused thread keeps its libraries in memory for so long. */
const idleTime = 60_000

/**
 * Hands jobs to a program beside the thread that answers pages. What takes too long, or fails in a way that the program
 * didn't catch, ends its thread.
 */
export function createThreads<Job, Result>(program: string, share: TimedShare) {
  const enter = createGate(share)
  const idle = new Map<Worker, NodeJS.Timeout>()

  function takeThread(): Worker {
    const [thread] = idle.keys()
    if (thread) {
      clearTimeout(idle.get(thread))
      idle.delete(thread)
      thread.ref()
      return thread
    }
    const started = new Worker(program)
    started.on('error', () => idle.delete(started)) // Without a listener this would end the server.
    return started
  }

  function putBack(thread: Worker) {
    thread.unref()
    const end = () => {
      idle.delete(thread)
      void thread.terminate()
    }
    idle.set(thread, setTimeout(end, idleTime).unref())
  }

  const ask = (thread: Worker, job: Job) =>
    new Promise<Result>((resolve, reject) => {
      const end = (error: Error) => {
        clearTimeout(timer)
        void thread.terminate()
        reject(error)
      }
      const timer = setTimeout(
        () => end(new Refusal(413, 'too_much_work', 'This would take the server too long.')),
        share.seconds * 1000,
      )
      thread.once('error', end)
      thread.once('message', (answer: ThreadAnswer<Result>) => {
        clearTimeout(timer)
        thread.off('error', end)
        putBack(thread)
        if ('problem' in answer) reject(new Error(answer.problem))
        else resolve(answer.result)
      })
      thread.postMessage(job)
    })

  return (job: Job): Promise<Result> => enter(() => ask(takeThread(), job))
}
