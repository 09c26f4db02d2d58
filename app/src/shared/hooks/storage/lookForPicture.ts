import { isLocalImage } from '@/shared/services/imageStorageService'
import { reportWarn } from '@/shared/services/logger'

/** Seconds after which a picture is looked for anew: a colleague's phone may still be sending it. */
const pauses = [4, 12, 40, 120, 360]

/**
 * Looks for a picture that a record refers to until it is there, and tells what each turn has found. Answers how to
 * stop.
 */
export function lookForPicture<Found>(
  reference: string,
  find: (reference: string) => Promise<Found | null>,
  onAnswer: (found: Found | null) => void,
): () => void {
  const stopped = new AbortController()
  const { signal } = stopped
  let timer: ReturnType<typeof setTimeout> | undefined
  const look = (tries = 0) => {
    clearTimeout(timer)
    find(reference).then(
      (found) => {
        if (signal.aborted) return
        onAnswer(found)
        const pause = pauses[tries]
        if (found) stopped.abort()
        else if (pause && isLocalImage(reference)) timer = setTimeout(look, pause * 1000, tries + 1)
      },
      (error) => {
        reportWarn({ message: 'A picture could not be loaded', error, source: 'lookForPicture' })
        if (!signal.aborted) onAnswer(null)
      },
    )
  }
  look()
  window.addEventListener('online', () => look(), { signal })
  return () => {
    stopped.abort()
    clearTimeout(timer)
  }
}
