import type { CopyProgress } from './copyTypes'

/** "safe": the card can be formatted. "one-copy": all of it is on a single drive. "unsafe": it must not be formatted. */
export type CardVerdict = 'safe' | 'one-copy' | 'unsafe'

/** The verdict on a card, null while the copy runs. "safe" needs each chosen drive to be read back whole. */
export function verdictOf({ status, files, drives, problems }: CopyProgress): CardVerdict | null {
  if (status === 'pending' || status === 'copying' || status === 'verifying') return null
  const isWhole = drives.every((drive) => drive.status === 'completed' && drive.verified === files)
  if (status !== 'completed' || !files || !drives.length || !isWhole || problems.length) return 'unsafe'
  return drives.length > 1 ? 'safe' : 'one-copy'
}
