import { createStore } from 'zustand/vanilla'
import { classifySyncError } from './outbox/classifySyncError'

/** A server refuses files while it still has room for records, so syncing itself doesn't find out. */
export const serverRoom = createStore(() => ({ isFull: false }))

type Load = 'file' | 'shared project'

/** What was refused last. A project that arrives says nothing of the room for files. */
const refused = new Set<Load>()

/** Notes what became of an upload, whichever way it took: `error` is what it failed with. */
export function noteUpload(error: unknown, load: Load = 'file'): void {
  if (error && classifySyncError(error).kind === 'full') refused.add(load)
  else refused.delete(load)
  serverRoom.setState({ isFull: refused.size > 0 })
}
