import type { AfterMerge, Versions } from '@/data/changes'

let installed: Pick<AfterMerge, 'settle'> | null = null

/** Hands in what works out the gear of cameras that a merge has brought together. */
export function installAfterMerge(next: Pick<AfterMerge, 'settle'>): void {
  installed = next
}

/** Where an edit has met those of others: what follows from the whole record follows from all of them. */
export const settleMerged = <T extends object>(key: string, merged: T, versions: Versions): T =>
  installed ? installed.settle(key, merged, versions) : merged
