/** What a worker answers to its only message. */
export const askWorker = <Answer>(worker: Worker, message: unknown): Promise<Answer> =>
  new Promise((resolve, reject) => {
    worker.onerror = reject
    worker.onmessage = ({ data }) => {
      worker.terminate()
      resolve(data)
    }
    worker.postMessage(message)
  })
