import { createStore } from 'zustand/vanilla'
import { classifySyncError } from './outbox/classifySyncError'

/** A server refuses files while it still has room for records, so syncing itself doesn't find out. */
export const serverRoom = createStore(() => ({ isFull: false }))

/** Notes what became of an upload, whichever way it took: `error` is what it failed with. */
export const noteUpload = (error: unknown) =>
  serverRoom.setState({ isFull: Boolean(error) && classifySyncError(error).kind === 'full' })
