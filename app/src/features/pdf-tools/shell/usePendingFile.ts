import { useEffect, useEffectEvent } from 'react'
import { consumePendingFile } from '@/shared/services/pendingFile'

/** Takes the file that another page has handed to this tool. */
export function usePendingFile(slug: string, onFile: (file: File) => void): void {
  const take = useEffectEvent(onFile)
  useEffect(() => {
    const file = consumePendingFile(slug)
    if (file) take(file)
  }, [slug])
}
