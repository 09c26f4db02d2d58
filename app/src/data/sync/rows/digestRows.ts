import type { RowDigest, RowHash } from '../syncServer'

const blockSize = 1000

export const blockOf = (rev: number): number => Math.floor(rev / blockSize)
/** The first number of a block, and the first one after the block. */
export const boundsOf = (block: number): [number, number] => [block * blockSize, (block + 1) * blockSize]

const codeAt = (hash: string, index: number) => hash.codePointAt(index) ?? 0

/** Sums up rows by blocks, exactly as the server's procedure does. */
export function digestRows(rows: readonly Pick<RowHash, 'rev' | 'hash'>[]): Map<number, RowDigest> {
  const digests = new Map<number, RowDigest>()
  for (const { rev, hash } of rows) {
    const block = blockOf(rev)
    const digest = digests.get(block) ?? { block, revs: 0, hashes: 0 }
    digest.revs += rev
    digest.hashes += codeAt(hash, 0) + 128 * codeAt(hash, 1) + 16384 * codeAt(hash, 2)
    digests.set(block, digest)
  }
  return digests
}
