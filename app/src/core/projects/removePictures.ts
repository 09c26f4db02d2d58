import { loadWholeState } from '@/core/records'
import { filesNamedIn } from '@/core/records/namedFiles'
import { imageStorageService } from '@/shared/services/imageStorageService'
import { throughSteps } from '@/shared/utils/inSlices'

/**
 * Deletes the pictures that only records named which are gone by now: copies of a project name the same ones. Answers
 * their paths.
 */
export async function removePictures(gone: readonly object[]): Promise<ReadonlySet<string>> {
  const left = new Set(gone.flatMap(filesNamedIn).filter((path) => path.startsWith('images/')))
  if (!left.size) return left
  const state = (await loadWholeState())()
  function* look() {
    for (const value of Object.values(state)) {
      for (const record of Array.isArray(value) ? value : [value]) {
        yield
        if (typeof record === 'object' && record !== null) {
          for (const path of filesNamedIn(record)) left.delete(path)
        }
      }
    }
  }
  await throughSteps(look())
  for (const path of left) await imageStorageService.deleteImage(path)
  return left
}
