import { type AfterMerge, recounted, type Versions } from '@/data/changes'
import { recordKinds } from '@/data/records'

let installed: Pick<AfterMerge, 'settle'> | null = null

/** Hands in what works out the gear of cameras that a merge has brought together. */
export function installAfterMerge(next: Pick<AfterMerge, 'settle'>): void {
  installed = next
}

/** Recounts a record in which an edit has met those of others: sums and the like follow from all of them. */
export function settleMerged<T extends object>(key: string, merged: T, versions: Versions): T {
  const record = recounted(recordKinds.get(key), merged, [versions.mine, versions.theirs])
  return installed ? installed.settle(key, record, versions) : record
}
