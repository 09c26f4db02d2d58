import type { EntityRecord } from '@/types'
import { recordList, separateRecord } from '../recordKind'

// Kinds of records that no screen of this version shows. States and backups may hold some, so they are loaded, saved,
// backed up, guarded and synced like all others, and no record is lost on its way through this version.

const list = (key: string) => recordList<EntityRecord>(key)

export const planned = [
  ...['projectDocuments'].map(list),
  // Versions of projects stand in the projects themselves; older states kept them here.
  recordList<EntityRecord>('projectVersions', { syncsAs: null }),
  list('gearUsageEvents'),
  list('projectMembers'),
  // Who asked whom to be connected: today a table of the server knows it.
  separateRecord('connectionRequests'),
  // Who is connected with whom: today a table of the server knows it.
  separateRecord('connections'),
]
