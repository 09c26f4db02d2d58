import { useEffect, useState } from 'react'
import { hasSignature } from '@/data/pdf-tools'

const answers = new WeakMap<File, boolean>()

/** Whether one of the files carries a certified signature. */
export function useHasSignature(files: readonly File[]): boolean {
  const [, setKnown] = useState(0)
  useEffect(() => {
    const controller = new AbortController()
    const { signal } = controller
    const look = async () => {
      for (const file of files) {
        if (answers.has(file)) continue
        const isSigned = await hasSignature(file, signal).catch(() => false) // The tool itself says that the file can't be read.
        if (signal.aborted) return
        answers.set(file, isSigned)
        if (isSigned) setKnown((count) => count + 1)
      }
    }
    void look()
    return () => controller.abort()
  }, [files])
  return files.some((file) => answers.get(file))
}
