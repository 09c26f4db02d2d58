import { CopyStopped } from './copyFailures'
import type { CopyState } from './copyState'
import type { CopyProgress } from './copyTypes'
import { settleStop } from './finishCopy'
import type { JournalStore } from './journal'

export interface CopyWorld {
  /** The card's folder; null where this device doesn't know it. */
  source: FileSystemDirectoryHandle | null
  /** Folders of drives by their `root`; those that this device doesn't know are missing. */
  drives: ReadonlyMap<string, FileSystemDirectoryHandle>
  journal: JournalStore
  signal: AbortSignal
  /** Resolves at once, unless somebody has paused. */
  proceed(): Promise<void>
  isPaused(): boolean
  onProgress(progress: CopyProgress): void
}

const progressMs = 250
const journalMs = 1_000

/** Runs the work on a copy while it tells the page and the journal how far that has come. */
export async function withProgress(
  state: CopyState,
  { journal, signal, isPaused, onProgress }: CopyWorld,
  work: (note: (path: string) => Promise<void>) => Promise<void>,
): Promise<CopyProgress> {
  const changed = new Set<string>()
  let notedAt = 0
  const flush = async () => {
    notedAt = Date.now()
    const files = [...changed].flatMap((path) => state.records.get(path) ?? [])
    changed.clear()
    await journal.note(state.job.id, files, state.snapshot())
  }
  const show = () => {
    state.set({ isPaused: isPaused() })
    onProgress(state.snapshot())
  }
  const ticking = setInterval(show, progressMs)
  try {
    show()
    await work(async (path) => {
      changed.add(path)
      if (Date.now() - notedAt >= journalMs) await flush()
    })
  } catch (error) {
    settleStop(state, error, signal)
    if (!(error instanceof CopyStopped) && !signal.aborted) throw error
  } finally {
    clearInterval(ticking)
    await flush()
    show()
  }
  return state.snapshot()
}
