/** Runs asynchronous tasks one after the other; a failed task does not keep the next from running. */
export function createWriteQueue(): <T>(task: () => Promise<T>) => Promise<T> {
  let last: Promise<unknown> = Promise.resolve()
  return (task) => {
    const next = last.then(task, task)
    last = next.catch(() => {}) // whoever asked for the task gets the failure
    return next
  }
}
