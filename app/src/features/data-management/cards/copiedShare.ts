import type { CopyProgress } from '@/data/offloads'
import type { Offload } from '@/data/records/offloads'

/**
 * How much of a card is copied, from 0 to 1, writing and reading back together. Another device tells only how
 * much was written.
 */
export function copiedShare(
  progress: CopyProgress | undefined,
  offload: Offload | undefined,
  handleId?: string,
): number | undefined {
  if (progress?.bytes) {
    const drives = progress.drives.filter(({ root }) => !handleId || root === handleId)
    const done = drives.reduce((sum, drive) => sum + drive.copiedBytes + drive.verifiedBytes, 0)
    return drives.length ? done / (2 * drives.length * progress.bytes) : undefined
  }
  return offload?.totalBytes ? offload.bytesCopied / offload.totalBytes / 2 : undefined
}
