import type { EntityRecord } from '@/types'
import { recordList, separateRecord } from '../recordKind'
import { guardCashBookEntries } from './guards/finalizedInvoiceGuard'

// Kinds that are only a name so far. They are loaded, saved, backed up, guarded and synced like all others. Whoever
// builds one takes it out of here and gives it a file of its own.

const list = (key: string) => recordList<EntityRecord>(key)

const books = [
  'externalEntityMappings',
  'bankAccounts',
  'bankTransactions',
  'bankTransactionLinks',
  'bankTransactionAttachments',
  'cashRegisters',
  'cashCounts',
  'chartOfAccounts',
  'fiscalYears',
  'journalEntries',
]

export const planned = [
  ...['projectDocuments'].map(list),
  // Versions stand in their projects; older states kept them here.
  recordList<EntityRecord>('projectVersions', { syncsAs: null }),
  list('gearUsageEvents'),
  ...['projectMembers', 'pdfWorkflows'].map(list),
  ...books.map((key) => recordList<EntityRecord>(key, { keepsDeleted: true })),
  recordList<EntityRecord>('cashBookEntries', {
    keepsDeleted: true,
    guard: {
      concerns: 'removals',
      restore: (records, read, reason) => guardCashBookEntries(records, reason, read),
    },
  }),
  separateRecord('connectionRequests'),
  separateRecord('connections'),
]
