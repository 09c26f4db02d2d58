import { useEffect, useRef, useState } from 'react'
import { noteDamagedCopies, type RunningVerification, verifyDirectory } from '@/core/data-management'
import type { VerifyReport } from '@/data/offloads'
import { reportError } from '@/shared/services/logger'
import { holdPage } from '@/shared/services/longWork'

export interface Verification {
  status: 'idle' | 'running' | 'done' | 'failed'
  /** The name of the folder that was picked. */
  name?: string
  /** The report as far as the reading got. */
  report?: VerifyReport
  /** Cards that a copy in this folder kept safe, until it was damaged. */
  cards?: readonly string[]
}

/** Reads a folder against its hash lists; each run begins afresh, and ends with the page. */
export function useVerification(pick: () => Promise<FileSystemDirectoryHandle | undefined>) {
  const [state, setState] = useState<Verification>({ status: 'idle' })
  const running = useRef<RunningVerification>(null)
  const isCancelled = useRef(false)
  useEffect(() => () => running.current?.cancel(), [])

  const start = async () => {
    // Whoever closes the picker has changed nothing.
    const folder = await pick().catch(() => undefined)
    if (!folder) return
    const { name } = folder
    isCancelled.current = false
    setState({ status: 'running', name })
    const release = holdPage()
    try {
      running.current = await verifyDirectory(folder, (report) =>
        setState((now) => (now.status === 'running' ? { status: 'running', name, report } : now)),
      )
      const report = await running.current.ended
      const cards = await noteDamagedCopies(folder, report).catch((error: unknown) => {
        reportError({ message: 'Damaged copies could not be noted', error, source: 'useVerification' })
        return []
      })
      setState({ status: 'done', name, report, cards })
    } catch {
      setState(({ report }) =>
        isCancelled.current ? { status: 'idle' } : { status: 'failed', name, ...(report && { report }) },
      )
    } finally {
      running.current = null
      release()
    }
  }
  const cancel = () => {
    isCancelled.current = true
    running.current?.cancel()
  }
  return { ...state, start: () => void start(), cancel }
}
