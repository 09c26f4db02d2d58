import type { StateChange } from '@/data/persistence'
import type { AppState } from '@/types'
import type { Recovery } from './recoverRecords'
import type { SaveStatus } from './saveStatus'
import type { RecordName } from './tabChannel'

export type StorageEvent =
  | { type: 'status'; status: SaveStatus }
  /** Other tabs saved records, or a guard brought some back: take them into the state in memory. */
  | { type: 'received'; update: (state: AppState) => AppState; changes: readonly StateChange[] }
  /** Other tabs have saved unheard. What changed in the state follows as received; long lists have to be read anew. */
  | { type: 'missed' }
  /** The browser had emptied the database, and the state stands there again. */
  | { type: 'rewritten' }
  /** Records of a long list were damaged. */
  | ({ type: 'recovered' } & Pick<Recovery, 'recovered' | 'lost'>)
  /** Two tabs changed the same value of these records, and the one entered here does not stand. */
  | { type: 'replaced'; records: readonly RecordName[] }
