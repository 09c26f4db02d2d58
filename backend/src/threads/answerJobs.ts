import { parentPort } from 'node:worker_threads'

export type ThreadAnswer<Result> = { result: Result } | { problem: string }

/** What a program of `createThreads` begins with: each job gets one answer. */
export function answerJobs<Job, Result>(work: (job: Job) => Promise<Result> | Result): void {
  parentPort?.on('message', async (job: Job) => {
    let answer: ThreadAnswer<Result>
    try {
      answer = { result: await work(job) }
    } catch (error) {
      answer = { problem: String((error as Error)?.stack ?? error) }
    }
    parentPort?.postMessage(answer)
  })
}
