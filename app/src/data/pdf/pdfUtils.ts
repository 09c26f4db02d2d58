const timeLimit = 30_000

/** A document that the generator created: it calls back with the file, answers a promise of it, or both. */
export interface CreatedPdf {
  getBlob: (callback: (blob: Blob) => void) => unknown
}

/** The finished file. The time limit ends the wait, not the generator's work; a worker has none, as the page watches it. */
export function getBlobFromGenerator(created: CreatedPdf, isWatched = false): Promise<Blob> {
  return new Promise((resolve, reject) => {
    const giveUp = () => reject(new Error('PDF generation timed out after 30 seconds. Please try again.'))
    const timer = isWatched ? undefined : setTimeout(giveUp, timeLimit)
    const finish = (blob: Blob) => {
      clearTimeout(timer)
      resolve(blob)
    }
    const fail = (error: unknown) => {
      clearTimeout(timer)
      reject(error)
    }
    try {
      const answer = created.getBlob(finish)
      if (answer) Promise.resolve(answer as Blob).then(finish, fail)
    } catch (error) {
      fail(error)
    }
  })
}
