import { CopyStopped } from './copyFailures'
import type { CopyStep } from './copyFiles'
import type { CopyState } from './copyState'
import { readBack } from './readBack'
import { writeLists } from './writeLists'

/** A drive is done when each file was read back and is equal; only then it gets its hash lists. */
export async function finishDrive(root: string, step: CopyStep) {
  const { state, drives } = step
  state.setDrive(root, { status: 'verifying' })
  await readBack(root, step)
  const folder = drives.open.get(root)
  const drive = state.drives().find((other) => other.root === root)
  if (!folder || !drive) return
  const isWhole = drive.verified === state.files.length
  if (isWhole && !drive.hasLists) {
    await writeLists(state, folder).then(
      () => state.setDrive(root, { hasLists: true }),
      () => {}, // The files are safe without them, and the screen says that they are missing.
    )
  }
  state.setDrive(root, { status: isWhole ? 'completed' : 'verification-issue', readyAt: Date.now() })
}

export function settleStatus(state: CopyState) {
  const all = state.drives().map(({ status }) => status)
  const isWhole = all.every((status) => status === 'completed')
  state.set({ status: isWhole ? 'completed' : all.includes('failed') ? 'failed' : 'verification-issue' })
}

export function settleStop(state: CopyState, error: unknown, { aborted }: AbortSignal) {
  const stop = error instanceof CopyStopped ? error.stop : 'failed'
  state.set(aborted ? { status: 'cancelled' } : { status: 'failed', stop })
  for (const { root, status } of state.drives()) {
    if (status === 'pending' || status === 'copying' || status === 'verifying')
      state.setDrive(root, { status: aborted ? 'cancelled' : 'failed' })
  }
}
