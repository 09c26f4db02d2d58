import type { EntityRecord } from '@/types'
import { recordList, separateRecord } from '../recordKind'

// Kinds that are only a name so far. They are loaded, saved, backed up, guarded and synced like all others. Whoever
// builds one takes it out of here and gives it a file of its own.

const list = (key: string) => recordList<EntityRecord>(key)

export const planned = [
  ...['projectDocuments'].map(list),
  // Versions stand in their projects; older states kept them here.
  recordList<EntityRecord>('projectVersions', { syncsAs: null }),
  list('gearUsageEvents'),
  list('projectMembers'),
  // Who asked whom to be connected: only a name so far.
  separateRecord('connectionRequests'),
  // Who is connected with whom: only a name so far.
  separateRecord('connections'),
]
