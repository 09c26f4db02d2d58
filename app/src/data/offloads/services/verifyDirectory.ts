import type { VerifyReport } from '../verify/verifyReport'
import { openCopyWorker } from './openCopyWorker'

export interface RunningVerification {
  cancel(): void
  /** Rejects when it was cancelled or the folder can't be read. */
  ended: Promise<VerifyReport>
}

/** Compares everything in a folder with its hash lists: one card, or a whole drive. It writes nothing. */
export async function verifyDirectory(
  folder: FileSystemDirectoryHandle,
  onProgress: (report: VerifyReport) => void,
): Promise<RunningVerification> {
  const { jobs, proxy, finish } = await openCopyWorker()
  return { cancel: () => void jobs.cancel(), ended: finish(jobs.verify(folder, proxy(onProgress))) }
}
